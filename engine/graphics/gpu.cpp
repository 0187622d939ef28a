/*
 * Wraps OpenGL's steps for shader programs, textures and a picture to draw into. A Target is used
 * in pairs: Begin binds its frame buffer, Finish gives the texture that holds the result. With
 * more than one sample, drawing goes to a separate render buffer, and the texture has the picture
 * only after Finish.
 */
#include "engine/graphics/gpu.h"

#include "engine/log.h"

namespace gpu {
namespace {

GLuint Compile(GLenum kind, const char* source) {
  GLuint shader = glCreateShader(kind);
  glShaderSource(shader, 1, &source, nullptr);
  glCompileShader(shader);
  GLint sound = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &sound);
  if (!sound) {
    char fault[1000] = "";
    glGetShaderInfoLog(shader, sizeof fault, nullptr, fault);
    Log::Error("a shader doesn't compile: ", fault);
  }
  return shader;
}

}  // namespace

Program MakeProgram(const char* vertex, const char* fragment,
                    std::initializer_list<const char*> attributes) {
  Program program{glCreateProgram()};
  for (auto [kind, source] :
       {std::pair{GL_VERTEX_SHADER, vertex}, {GL_FRAGMENT_SHADER, fragment}}) {
    GLuint shader = Compile(kind, source);
    glAttachShader(program.id, shader);
    // Only marks the shader: it lives on while it is attached to the program.
    glDeleteShader(shader);
  }
  GLuint place = 0;
  // Places are given in the order of the list, and take effect only when the program is linked, so
  // this must come first.
  for (const char* name : attributes) glBindAttribLocation(program.id, place++, name);
  glLinkProgram(program.id);
  return program;
}

GLuint MakeTexture(int width, int height, GLenum format) {
  GLuint texture = 0;
  glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_2D, texture);
  glTexStorage2D(GL_TEXTURE_2D, 1, format, width, height);
  for (int filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
    glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
  for (int side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
    glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
  return texture;
}

// OpenGL ignores the name 0, so this also works before anything was made. Begin relies on the
// zeros to tell whether smooth_ exists.
void Target::Free() {
  for (GLuint* buffer : {&resolved_, &smooth_}) glDeleteFramebuffers(1, buffer);
  glDeleteTextures(1, &texture_);
  glDeleteRenderbuffers(1, &smooth_buffer_);
  texture_ = resolved_ = smooth_ = smooth_buffer_ = 0;
}

void Target::Begin(int width, int height, int samples) {
  if (width != width_ || height != height_ || samples != samples_) {
    // Storage from glTexStorage2D can't change its size, so new measures need new objects; a
    // texture that Finish gave earlier is gone then.
    Free();
    width_ = width;
    height_ = height;
    samples_ = samples;
    texture_ = MakeTexture(width, height);
    glGenFramebuffers(1, &resolved_);
    glBindFramebuffer(GL_FRAMEBUFFER, resolved_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture_, 0);
    if (samples > 1) {
      glGenRenderbuffers(1, &smooth_buffer_);
      glBindRenderbuffer(GL_RENDERBUFFER, smooth_buffer_);
      glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width, height);
      glGenFramebuffers(1, &smooth_);
      glBindFramebuffer(GL_FRAMEBUFFER, smooth_);
      glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER,
                                smooth_buffer_);
    }
  }
  glBindFramebuffer(GL_FRAMEBUFFER, smooth_ ? smooth_ : resolved_);
}

GLuint Target::Finish() {
  if (smooth_) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, smooth_);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, resolved_);
    // Resolves the samples into the texture. The target's own buffers stay bound, so whoever draws
    // next has to bind another.
    glBlitFramebuffer(0, 0, width_, height_, 0, 0, width_, height_, GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
  }
  return texture_;
}

}  // namespace gpu
