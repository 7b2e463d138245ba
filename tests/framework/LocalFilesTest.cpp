/*
 * Writes lines and reads them back, plain and enciphered, including a missing file, a line break
 * inside a line and the end of the file.
 */
#include "framework/files/LocalFiles.h"

#include "support/DataFolder.h"

TEST(LocalFiles, KeepLinesPlainOrEnciphered) {
	DataFolder folder;
	const std::string path = folder.path + "/lines";
	const Crypter crypter(std::string(64, 'a'), "0123456789abcdef");
	EXPECT_EQ(LocalFileReader(path).ReadLine(), std::nullopt);
	// An empty optional would not equal "", so the reader has left an empty file behind.
	EXPECT_EQ(engine::Files::Read(path), "");

	LocalFileWriter(path).WriteLine("what the next writer discards");
	EncryptedLocalWriter writer(path, crypter);
	for (const char *line : {"龙\nand its egg", " ", "last"})
		writer.WriteLine(line);

	EncryptedLocalReader reader(path, crypter);
	EXPECT_EQ(reader.ReadLine(), "龙\nand its egg");
	// The line of one space comes back empty.
	EXPECT_EQ(reader.ReadLine(), "");
	// The first 24 characters are the enciphered "last"; whatever follows them is cut off before
	// decrypting.
	EXPECT_EQ(crypter.decrypt(reader.ReadToEnd().value().substr(0, 24)), "last");
	EXPECT_EQ(reader.ReadToEnd(), std::nullopt);
	EXPECT_EQ(reader.ReadLine(), std::nullopt);
	EXPECT_THROW(LocalFileWriter(folder.path + "/no folder/lines"), engine::FileError);
}
