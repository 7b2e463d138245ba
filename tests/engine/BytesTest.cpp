/*
 * Checks the engine's encodings, hashes, packing, encryption and binary form, each against known
 * results or by going there and back. Two kinds of failure are kept apart: Base64, hex, gzip and
 * AES data that can't be decoded gives std::nullopt, while a key or vector of the wrong size, or
 * reading past the end of binary data, throws Exception. The made-up input is the same on each
 * run, so a failure can be repeated.
 */
#include <random>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/bytes/Aes.h"
#include "engine/bytes/Base64.h"
#include "engine/bytes/Binary.h"
#include "engine/bytes/Gzip.h"
#include "engine/bytes/Hash.h"
#include "engine/bytes/SecureRandom.h"
#include "engine/core/Exception.h"

using namespace engine;

namespace {

// The sequence of mt19937 is fixed by the C++ standard, so the same count and seed give the same
// bytes, and callers make them again instead of keeping them.
std::string SomeBytes(size_t count, unsigned seed = 1) {
	std::mt19937 random(seed);
	std::string bytes(count, '\0');
	for (char &byte : bytes)
		byte = char(random());
	return bytes;
}

TEST(Base64, GoesBothWays) {
	struct {
		const char *bytes;
		const char *text;
	} cases[] = {{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"\xFB\xFF", "+/8="}};
	for (const auto &[bytes, text] : cases) {
		EXPECT_EQ(ToBase64(bytes), text);
		EXPECT_EQ(FromBase64(text), bytes);
	}
	// Blanks and line ends are skipped, even between the two signs of the padding.
	EXPECT_EQ(FromBase64(" Zm9v\r\nYg= =\n"), "foob");
	// Sizes up to 49 meet each of the three remainders by 3, and so each form of padding.
	for (size_t size = 0; size < 50; size++)
		EXPECT_EQ(FromBase64(ToBase64(SomeBytes(size))), SomeBytes(size));
	// Missing, surplus or early padding is refused, as are text after the padding and signs
	// outside the alphabet.
	for (const char *wrong : {"Z", "Zg", "Zg=", "Zg===", "Zm9v=", "Zg==Zg==", "Zm9*", "{\"a\":1}", "="})
		EXPECT_EQ(FromBase64(wrong), std::nullopt) << wrong;
}

TEST(Hex, GoesBothWays) {
	// The length has to be given, as the first byte is a zero. Hex is written in small letters but
	// read in either case.
	EXPECT_EQ(ToHex(std::string_view("\x00\x7f\xff", 3)), "007fff");
	EXPECT_EQ(FromHex("007FfF"), std::string("\x00\x7f\xff", 3));
	for (const char *wrong : {"0", "0g", "0x"})
		EXPECT_EQ(FromHex(wrong), std::nullopt) << wrong;
}

// As md5sum, sha1sum, sha256sum and `openssl dgst -hmac` say.
TEST(Hash, AgreesWithOthers) {
	EXPECT_EQ(ToHex(Md5("")), "d41d8cd98f00b204e9800998ecf8427e");
	EXPECT_EQ(ToHex(Md5("123456789")), "25f9e794323b453885f5181f1b624d0b");
	EXPECT_EQ(ToHex(Sha1("123456789")), "f7c3bc1d808e04732adf679965ccc34ca7ae3441");
	EXPECT_EQ(ToHex(Sha256("123456789")), "15e2b0d3c33891ebb0f1ef609ec419420c20e320ce94c65fbc8c3312448eb225");
	EXPECT_EQ(ToHex(HmacSha1("key", "The quick brown fox jumps over the lazy dog")),
			  "de7c9b85b8b78aa6bc8a7a36f70a90701c9db4d9");
	EXPECT_EQ(ToHex(HmacSha256("key", "The quick brown fox jumps over the lazy dog")),
			  "f7bc83f430538424b13298e6aa6fb143ef4d59a14946175997479dbc2d1a3cd8");
	EXPECT_EQ(ToHex(HmacSha256({}, {})), "b613679a0814d9ec772f95d778c35fc5ff1697c493715653c6c712144292c5ad");
	EXPECT_EQ(Crc32("123456789"), 0xCBF43926u);
	// The second argument is the sum so far, so a text summed in pieces gives the same as the
	// whole.
	EXPECT_EQ(Crc32("456789", Crc32("123")), 0xCBF43926u);
	EXPECT_TRUE(SameDigest(Md5("a"), Md5("a")));
	EXPECT_FALSE(SameDigest(Md5("a"), Md5("b")));

	Sha256Stream stream;
	// The second round shows that Digest also starts the stream afresh. The empty piece must
	// change nothing.
	for (int round = 0; round < 2; round++) {
		for (const char *piece : {"123", "456", "", "789"})
			stream.Add(piece);
		EXPECT_EQ(stream.Digest(), Sha256("123456789"));
	}
}

TEST(Gzip, GoesBothWaysWithinItsLimit) {
	// A run of one letter shrinks to very little and random bytes hardly at all, so both a huge
	// and a tiny growth on unpacking are met.
	for (const std::string &bytes : {std::string(), std::string("{}"), std::string(300'000, 'a'), SomeBytes(300'000)}) {
		std::string packed = Gzip(bytes);
		EXPECT_TRUE(IsGzip(packed));
		EXPECT_EQ(Gunzip(packed), bytes);
		EXPECT_EQ(Gunzip(packed, bytes.size()), bytes);
		// The limit itself is still allowed and one byte less is not. For empty bytes, size() - 1
		// would wrap round to the largest number.
		if (!bytes.empty())
			EXPECT_EQ(Gunzip(packed, bytes.size() - 1), std::nullopt);
	}
	// Gzip files may be strung together and unpack to one text; what follows a whole one and isn't
	// gzip is left out.
	EXPECT_EQ(Gunzip(Gzip("ab") + Gzip("cd")), "abcd");
	EXPECT_EQ(Gunzip(Gzip("ab") + "junk"), "ab");
}

TEST(Gzip, RefusesWhatIsDamaged) {
	std::string packed = Gzip("A camp full of life");
	for (size_t size = 0; size < packed.size(); size++)
		EXPECT_EQ(Gunzip(packed.substr(0, size)), std::nullopt) << size;
	// Gzip ends with a four-byte CRC and a four-byte size, so the sixth byte from the end belongs
	// to the CRC. The packed data itself stays whole, and only the comparison of sums can notice.
	packed[packed.size() - 6] ^= 1;
	EXPECT_EQ(Gunzip(packed), std::nullopt);
}

TEST(Aes, GoesBothWays) {
	std::string vector = SomeBytes(16, 2);
	for (size_t keySize : {16, 24, 32})
		for (size_t size : {0, 1, 15, 16, 17, 1000})
			for (AesPadding padding : {AesPadding::Pkcs7, AesPadding::Iso10126}) {
				std::string key = SomeBytes(keySize, 3);
				std::string hidden = AesEncrypt(key, vector, SomeBytes(size), padding);
				// Padding is added even to whole blocks: 15 bytes become 16, but 16 become 32.
				EXPECT_EQ(hidden.size(), size / 16 * 16 + 16);
				// Only the decrypted text is compared, since ISO 10126 fills its padding with
				// random bytes.
				EXPECT_EQ(AesDecrypt(key, vector, hidden, padding), SomeBytes(size));
			}
	// From the standard's own examples (SP 800-38A, F.2.1), whose first block has no padding.
	auto key = *FromHex("2b7e151628aed2a6abf7158809cf4f3c");
	auto first =
		AesEncrypt(key, *FromHex("000102030405060708090a0b0c0d0e0f"), *FromHex("6bc1bee22e409f96e93d7e117393172a"));
	EXPECT_EQ(ToHex(first.substr(0, 16)), "7649abac8119b246cee98e9b12e9197d");
}

TEST(Aes, RefusesWhatIsWrong) {
	std::string key = SomeBytes(16, 4);
	std::string vector = SomeBytes(16, 5);
	std::string hidden = AesEncrypt(key, vector, "a line of the buffer");
	// The result has room for the text and its padding but for no checksum, so a wrong key shows
	// only in padding that doesn't fit.
	EXPECT_EQ(AesDecrypt(SomeBytes(16, 6), vector, hidden), std::nullopt);
	// The 20 bytes of text make 32 encrypted ones. With one missing they are no whole blocks, and
	// an empty input lacks even the block that an empty text gets.
	EXPECT_EQ(AesDecrypt(key, vector, hidden.substr(1)), std::nullopt);
	EXPECT_EQ(AesDecrypt(key, vector, ""), std::nullopt);
	EXPECT_THROW(AesEncrypt("short", vector, "x"), Exception);
	EXPECT_THROW(AesDecrypt(key, "short", hidden), Exception);
}

TEST(SecureRandom, MakesNewIds) {
	std::string id = NewGuid();
	// The fixed 4 is the version for random ids, and the 8, 9, a or b holds the variant in its top
	// two bits.
	EXPECT_THAT(id, testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
	EXPECT_NE(id, NewGuid());
}

TEST(Binary, WritesTheStoredForm) {
	BinaryWriter writer;
	writer.Int32(-2);
	writer.Int64(0x0102030405060708);
	writer.Float(1);
	writer.Bool(true);
	writer.Text("");
	writer.Text("龙");
	// Numbers are stored with the lowest byte first, so -2 is feffffff. A text follows its length
	// in bytes, not letters: the one sign here takes three.
	EXPECT_EQ(ToHex(writer.Bytes()), "feffffff08070605040302010000803f010003e9be99");
	writer.Take();
	writer.Text(std::string(128, 'x'));
	// Take has emptied the writer, so the length comes first. It is stored seven bits a byte,
	// lowest first, with the top bit set while more follow: 128 becomes 80 01.
	EXPECT_EQ(ToHex(writer.Bytes().substr(0, 3)), "800178");
}

TEST(Binary, ReadsBackAndNeverPastTheEnd) {
	BinaryWriter writer;
	writer.UInt64(UINT64_MAX);
	writer.Int32(INT32_MIN);
	writer.Float(-0.1f);
	writer.Byte(2);
	writer.Text(std::string(20'000, 'y'));
	auto read = [](std::string_view bytes) {
		BinaryReader reader(bytes);
		EXPECT_EQ(reader.UInt64(), UINT64_MAX);
		EXPECT_EQ(reader.Int32(), INT32_MIN);
		EXPECT_EQ(reader.Float(), -0.1f);
		// The byte was written as 2: whatever isn't 0 has to read as true.
		EXPECT_TRUE(reader.Bool());
		EXPECT_EQ(reader.Text(), std::string(20'000, 'y'));
		EXPECT_EQ(reader.Left(), 0u);
	};
	read(writer.Bytes());
	// The numbers take 17 bytes and the length of the text 3, so steps of one cut within each of
	// them; after that steps of 1000 cut within the text.
	for (size_t size = 0; size < writer.Bytes().size(); size += size < 20 ? 1 : 1000)
		EXPECT_THROW(read(std::string_view(writer.Bytes()).substr(0, size)), Exception) << size;
	// The first length is far beyond the data. The others take six bytes, one more than 32 bits
	// can need, and the last is refused though its value would be 0.
	for (const char *length : {"ffffffff0f", "ffffffffff01", "808080808000"})
		EXPECT_THROW(BinaryReader(*FromHex(length)).Text(), Exception) << length;
}

} // namespace
