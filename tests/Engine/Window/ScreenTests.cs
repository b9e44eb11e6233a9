using Trillium.Engine;

namespace Trillium.Tests;

public sealed class ScreenTests
{
    [Theory]
    [InlineData("GLFW: Error: 65543 Description: Requested OpenGL version 3.3, got version 2.1", true)]
    [InlineData("GLFW: Error: 65542 Description: WGL: The driver does not appear to support OpenGL", true)]
    [InlineData("GLFW: Error: 65544 Description: WGL: Failed to set pixel format for dummy context: Invalid window handle.", true)]
    [InlineData("GLFW: Error: 65544 Description: X11: Failed to open input method", false)]
    public void Missing_OpenGL_is_recognized_on_each_system(string line, bool isError) => Assert.Equal(isError, Screen.IsOpenGLError(line));
}
