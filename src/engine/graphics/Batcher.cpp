/*
 * Turns a draw list into as few OpenGL ES 2 calls as texture units and index range allow. Draw
 * sorts the things, copies their quads into a batch and notes in each corner which unit holds its
 * texture; Flush uploads the batch and draws it with the shader version for that number of
 * textures and look, compiling it at first use. PrepareNext sends invisible quads through the same
 * Flush to have versions made early. Batch, texture list and colour flag are shared by these
 * methods and empty again after each Flush. The context must be current from construction to
 * destruction.
 */
#include "engine/graphics/Batcher.h"

#include "engine/core/Clock.h"
#include "engine/core/Exception.h"
#include "engine/graphics/Texture.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cstddef>
#include <cstring>
#include <numeric>

namespace engine {

namespace {

// Indices have 16 bits.
constexpr size_t MOST_QUADS = 16384;
// The numbers of textures that the shader has versions for. Each version takes time to make.
constexpr int TEXTURE_COUNTS[] = {1, 2, 3, 4, 5, 6, 7, 8, 12, Batcher::TEXTURES};

// The fourth number of a_look carries two things: the texture unit, plus 16 for a quad that gives
// light, so 19 means unit 3 with light. Hue comes as a short where 32767 is a full turn, and is
// scaled to 0 to 6; saturation and value come in thousandths, so 1000 leaves them as they are.
const char *const VERTEX_SHADER = R"(
attribute vec2 a_position;
attribute vec2 a_texture;
attribute vec4 a_color;
attribute vec4 a_look;
uniform vec4 u_view;
varying vec2 v_texture;
varying vec4 v_color;
varying float v_unit;
varying float v_light;
#ifdef COLORS
varying vec3 v_look;
#endif
void main() {
	gl_Position = vec4((a_position - u_view.xy) * u_view.zw, 0.0, 1.0);
	v_texture = a_texture;
	v_color = a_color;
	v_light = step(15.5, a_look.w);
	v_unit = a_look.w - 16.0 * v_light;
#ifdef COLORS
	v_look = vec3(a_look.x * (6.0 / 32767.0), a_look.yz * 0.001);
#endif
}
)";

// PICK gives way to the texture choice that Compile writes. Colours are premultiplied, so they are
// divided by alpha before the change and multiplied again after it. Hue counts in sixths of a
// turn: red is 0, and a shift of 2 makes it green. A value above 1 also fades towards white, half
// way at 5.5 and wholly at 10. Light leaves with alpha 0, which the blending in Flush turns into
// plain adding.
const char *const FRAGMENT_SHADER = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
uniform sampler2D u_textures[TEXTURES];
varying vec2 v_texture;
varying vec4 v_color;
varying float v_unit;
varying float v_light;
#ifdef COLORS
varying vec3 v_look;

vec3 change(vec3 color) {
	float top = max(color.r, max(color.g, color.b));
	float chroma = top - min(color.r, min(color.g, color.b));
	float hue = 0.0;
	if (chroma > 0.0) {
		if (top == color.r)
			hue = (color.g - color.b) / chroma;
		else if (top == color.g)
			hue = 2.0 + (color.b - color.r) / chroma;
		else
			hue = 4.0 + (color.r - color.g) / chroma;
	}
	float saturation = clamp(chroma / max(top, 0.0001) * v_look.y, 0.0, 1.0);
	vec3 pure = clamp(abs(mod(hue + v_look.x + vec3(0.0, 4.0, 2.0), 6.0) - 3.0) - 1.0, 0.0, 1.0);
	vec3 changed = clamp(top * v_look.z, 0.0, 1.0) * mix(vec3(1.0), pure, saturation);
	return mix(changed, vec3(1.0), clamp((v_look.z - 1.0) / 9.0, 0.0, 1.0));
}
#endif

void main() {
	vec4 color;
	PICK
#ifdef COLORS
	color.rgb = change(color.rgb / max(color.a, 0.001) * v_color.rgb) * color.a;
#else
	color.rgb *= v_color.rgb;
#endif
	color *= v_color.a;
	gl_FragColor = vec4(color.rgb, color.a * (1.0 - v_light));
}
)";

// The caller has to delete the shader it gets. A failure throws with the driver's message, cut to
// 1023 characters.
unsigned CompilePart(GLenum kind, const std::string &source) {
	unsigned shader = glCreateShader(kind);
	const char *text = source.c_str();
	glShaderSource(shader, 1, &text, nullptr);
	glCompileShader(shader);
	GLint compiled = 0;
	glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
	if (!compiled) {
		char message[1024] = "";
		glGetShaderInfoLog(shader, sizeof message, nullptr, message);
		throw Exception(std::string("the shader can't be compiled: ") + message);
	}
	return shader;
}

// Goes by the names of Mesa's software renderers; without a name the renderer counts as hardware.
bool IsSoftware() {
	const char *renderer = reinterpret_cast<const char *>(glGetString(GL_RENDERER));
	return renderer && (std::strstr(renderer, "llvmpipe") || std::strstr(renderer, "softpipe"));
}

// A card need have no more than eight units.
int MostTextures() {
	GLint units = 0;
	glGetIntegerv(GL_MAX_TEXTURE_IMAGE_UNITS, &units);
	// There is nothing between: a card with 12 units is used with 8.
	return units < Batcher::TEXTURES ? 8 : Batcher::TEXTURES;
}

} // namespace

// The number of textures depends on m_isSoftware, which therefore has to stay declared before
// m_mostTextures.
Batcher::Batcher() : m_isSoftware(IsSoftware()), m_mostTextures(m_isSoftware ? 1 : MostTextures()) {
	glGenBuffers(1, &m_vertices);
	glGenBuffers(1, &m_indices);
	std::vector<uint16_t> indices;
	indices.reserve(MOST_QUADS * 6);
	// Two triangles share a diagonal: quad 1 has the indices 4, 5, 6 and 4, 6, 7. The last quad
	// ends at 16383 * 4 + 3 = 65535, the greatest 16-bit index.
	for (size_t i = 0; i < MOST_QUADS; i++)
		for (int corner : {0, 1, 2, 0, 2, 3})
			indices.push_back(uint16_t(i * 4 + corner));
	glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_indices);
	glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
	m_batch.reserve(MOST_QUADS * 4);
}

Batcher::~Batcher() {
	glDeleteBuffers(1, &m_vertices);
	glDeleteBuffers(1, &m_indices);
	for (auto &shaders : m_shaders)
		for (Shader &shader : shaders)
			if (shader.program)
				glDeleteProgram(shader.program);
}

Batcher::Shader Batcher::Compile(int textures, bool colors) {
	std::string pick;
	// Writes a chain of choices, since a fragment shader here can't count on indexing samplers by
	// a variable. For two textures it reads: below 0.5 take 0, else take 1. Limits at the halves
	// bear small errors of interpolation.
	for (int i = 0; i < textures; i++) {
		std::string index = std::to_string(i);
		if (i + 1 < textures)
			pick += "if (v_unit < " + index + ".5) ";
		pick += "color = texture2D(u_textures[" + index + "], v_texture);" + (i + 1 < textures ? " else " : "");
	}
	std::string head = "#define TEXTURES " + std::to_string(textures) + "\n" + (colors ? "#define COLORS\n" : "");
	std::string fragment = FRAGMENT_SHADER;
	fragment.replace(fragment.find("PICK"), 4, pick);

	Shader shader;
	shader.program = glCreateProgram();
	for (unsigned part :
		 {CompilePart(GL_VERTEX_SHADER, head + VERTEX_SHADER), CompilePart(GL_FRAGMENT_SHADER, head + fragment)}) {
		glAttachShader(shader.program, part);
		// This only marks the part; it lives on as long as it is attached to the program.
		glDeleteShader(part);
	}
	// Locations take effect at linking, so they are bound before it. Their order must match the
	// indices in Flush.
	const char *const attributes[] = {"a_position", "a_texture", "a_color", "a_look"};
	for (unsigned i = 0; i < 4; i++)
		glBindAttribLocation(shader.program, i, attributes[i]);
	glLinkProgram(shader.program);
	GLint linked = 0;
	glGetProgramiv(shader.program, GL_LINK_STATUS, &linked);
	if (!linked)
		throw Exception("the shader can't be linked");
	// Uniforms are set on the program in use. Sampler i reads unit i for good, so Flush needn't
	// set this again.
	glUseProgram(shader.program);
	shader.view = glGetUniformLocation(shader.program, "u_view");
	GLint units[TEXTURES];
	std::iota(std::begin(units), std::end(units), 0);
	glUniform1iv(glGetUniformLocation(shader.program, "u_textures"), textures, units);
	return shader;
}

void Batcher::Draw(DrawList &list) {
	m_order.clear();
	for (uint32_t i = 0; i < list.m_things.size(); i++)
		if (list.m_things[i].endQuad > list.m_things[i].firstQuad)
			m_order.push_back({list.m_things[i].key, i});
	// Their numbers keep what is equal in the order in which it came.
	std::sort(m_order.begin(), m_order.end());

	// Remembers the texture of the quad before, which saves the search in a run of equal ones. It
	// must be forgotten at each Flush, as that empties the list of units.
	const Texture *last = nullptr;
	int16_t unit = 0;
	for (const auto &[key, index] : m_order) {
		const DrawList::Thing &thing = list.m_things[index];
		const std::vector<DrawList::QuadData> &source = thing.quads ? *thing.quads : list.m_quads;
		for (uint32_t i = thing.firstQuad; i < thing.endQuad; i++) {
			const DrawList::QuadData &quad = source[i];
			// The first corner speaks for all four.
			const DrawList::Vertex &look = quad.corners[0];
			bool changesColors = look.hue != 0 || look.saturation != 1000 || look.value != 1000;
			if (m_batch.size() == MOST_QUADS * 4 || (m_isSoftware && changesColors != m_colors)) {
				Flush(list.m_view);
				last = nullptr;
			}
			if (quad.texture != last) {
				const Texture **end = m_textures + m_textureCount;
				const Texture **found = std::find(m_textures, end, quad.texture);
				// With every unit taken, the quads so far are drawn with their textures first;
				// then this one starts a new list at unit 0.
				if (found == end && m_textureCount == m_mostTextures) {
					Flush(list.m_view);
					found = end = m_textures;
				}
				if (found == end)
					m_textures[m_textureCount++] = quad.texture;
				last = quad.texture;
				unit = int16_t(found - m_textures);
			}
			m_batch.insert(m_batch.end(), std::begin(quad.corners), std::end(quad.corners));
			// Added and not assigned, so that the 16 for light survives. Only the copy in the
			// batch changes, not the source quad.
			for (DrawList::Vertex *corner = &m_batch.back() - 3; corner <= &m_batch.back(); corner++)
				corner->unit += unit;
			m_colors |= changesColors;
		}
	}
	Flush(list.m_view);
}

// It draws a quad that nobody sees: for each number of textures, without and with changed colours. A software renderer
// compiles both anew for a texture without levels, as that of the letters is.
bool Batcher::PrepareNext() {
	const int looks = m_isSoftware ? 4 : 2;
	// The end of the table is tested first, so that it is never read past. With 16 textures on a
	// card there are 20 versions; a software renderer stops after 4.
	if (m_prepared / looks == std::ssize(TEXTURE_COUNTS) || TEXTURE_COUNTS[m_prepared / looks] > m_mostTextures)
		return false;
	int version = m_prepared++;
	// On a card, version 5 means 5 / 2 = 2, the entry for three textures, and being odd, changed
	// colours.
	m_textureCount = TEXTURE_COUNTS[version / looks];
	m_colors = version & 1;
	std::fill_n(m_textures, m_textureCount, version % looks < 2 ? &m_blankPicture : &m_blankLetters);
	// Colour and alpha of 0 leave the target as it is, yet the quad has an area, so the driver
	// really has to draw. It counts in drawCalls and quads.
	for (Vec2 corner : {Vec2{0, 0}, {0.01f, 0}, {0.01f, 0.01f}, {0, 0.01f}})
		m_batch.push_back({corner.x, corner.y, 0, 0, {0, 0, 0, 0}, 0, 1000, 1000, 0});
	Flush({{-1, -1, 0}, {1, 1, 0}});
	return true;
}

void Batcher::Flush(const Bounds &view) {
	if (m_batch.empty())
		return;
	double start = Clock::Stopwatch();
	// Rounds up to a number that has a version: nine textures become twelve, the rest filled with
	// the blank picture so that each sampler has something to read.
	for (int units = *std::ranges::lower_bound(TEXTURE_COUNTS, m_textureCount); m_textureCount < units;)
		m_textures[m_textureCount++] = &m_blankPicture;
	Shader &shader = m_shaders[m_textureCount - 1][m_colors];
	if (!shader.program)
		shader = Compile(m_textureCount, m_colors);
	// Counting down leaves unit 0 active at the end.
	for (int i = m_textureCount; i-- > 0;) {
		glActiveTexture(GLenum(GL_TEXTURE0 + i));
		m_textures[i]->Bind();
	}
	glUseProgram(shader.program);
	Vec3 middle = view.Center(), extent = view.Size();
	// Maps the view to -1 to 1: in a view 16 wide, a point 8 right of the middle gives 8 * 2 / 16
	// = 1.
	glUniform4f(shader.view, middle.x, middle.y, 2 / extent.x, 2 / extent.y);

	glBindBuffer(GL_ARRAY_BUFFER, m_vertices);
	glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(m_batch.size() * sizeof(DrawList::Vertex)), m_batch.data(),
				 GL_STREAM_DRAW);
	glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_indices);
	auto attribute = [](unsigned index, int count, GLenum type, GLboolean normalized, size_t offset) {
		glEnableVertexAttribArray(index);
		glVertexAttribPointer(index, count, type, normalized, sizeof(DrawList::Vertex),
							  reinterpret_cast<const void *>(offset));
	};
	attribute(0, 2, GL_FLOAT, GL_FALSE, offsetof(DrawList::Vertex, x));
	attribute(1, 2, GL_FLOAT, GL_FALSE, offsetof(DrawList::Vertex, u));
	attribute(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(DrawList::Vertex, color));
	// Reads hue, saturation, value and unit as four shorts in a row, so they must stay neighbours
	// in this order in the vertex.
	attribute(3, 4, GL_SHORT, GL_FALSE, offsetof(DrawList::Vertex, hue));
	glEnable(GL_BLEND);
	// Fits premultiplied colours: the source is added in full, and the target is dimmed by the
	// source's alpha.
	glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
	glDrawElements(GL_TRIANGLES, GLsizei(m_batch.size() / 4 * 6), GL_UNSIGNED_SHORT, nullptr);

	drawCalls++;
	quads += int(m_batch.size() / 4);
	driverSeconds += Clock::Stopwatch() - start;
	m_batch.clear();
	m_textureCount = 0;
	m_colors = false;
}

} // namespace engine
