// What he consists of by now. It only grows.
#pragma once

enum class Form { Head, Body, Legs, Whole };

// One form as a flag: whoever has it taken away is a bare head.
class FormFlag {
 public:
  FormFlag(Form& his, Form which) : his_(his), which_(which) {}
  operator bool() const { return his_ == which_; }
  FormFlag& operator=(bool has) {
    if (has) his_ = which_;
    else if (*this) his_ = Form::Head;
    return *this;
  }
  FormFlag& operator=(const FormFlag& other) { return *this = bool(other); }

 private:
  Form& his_;
  const Form which_;
};
