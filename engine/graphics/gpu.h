// The little of OpenGL ES that more than one source file here needs.
#pragma once
#include <GLES3/gl3.h>

#include <initializer_list>

namespace gpu {

struct Program {
  GLuint id = 0;
  GLint Place(const char* name) const { return glGetUniformLocation(id, name); }
};
// Attributes get the places of their names in the list.
Program MakeProgram(const char* vertex, const char* fragment,
                    std::initializer_list<const char*> attributes = {});

// An empty one, smooth when it is stretched.
GLuint MakeTexture(int width, int height, GLenum format = GL_RGBA8);

// A picture in the making: drawn into with smooth edges, then read as a texture.
class Target {
 public:
  // Ready to be drawn into; made anew when size or samples differ from the last time.
  void Begin(int width, int height, int samples);
  GLuint Finish();  // the texture

 private:
  void Free();
  int width_ = 0, height_ = 0, samples_ = 0;
  GLuint texture_ = 0, resolved_ = 0;      // what is read, and its frame buffer
  GLuint smooth_ = 0, smooth_buffer_ = 0;  // several samples a pixel; none when one is enough
};

}  // namespace gpu
