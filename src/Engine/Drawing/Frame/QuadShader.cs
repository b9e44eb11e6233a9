using System.Numerics;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>A shader that draws the quads of a <see cref="QuadBatch"/>.</summary>
sealed unsafe class QuadShader(bool isDimmed) : IDisposable
{
    /// <summary>Avoid "noperspective" here: with it, software renderers distort pictures far larger than the window.</summary>
    const string VertexShader = """
        #version 330
        layout(location = 0) in vec2 position; layout(location = 1) in vec2 place; layout(location = 2) in vec4 tint;
        uniform vec2 window;
        out vec2 source;
        out vec4 color;
        void main() {
            source = place;
            color = tint;
            gl_Position = vec4(position / window * vec2(2.0, -2.0) + vec2(-1.0, 1.0), 0.0, 1.0);
        }
        """;

    const string FragmentShader = """
        #version 330
        in vec2 source;
        in vec4 color;
        uniform sampler2D picture;
        out vec4 result;
        void main() { result = texture(picture, source) * color; }
        """;

    /// <summary>Raises the saturation of a dimmed canvas, because dimming makes colours look grey.</summary>
    const string DimmedFragmentShader = """
        #version 330
        in vec2 source;
        in vec4 color;
        uniform sampler2D picture;
        uniform float depth;
        out vec4 result;
        void main() {
            result = texture(picture, source) * color;
            vec3 grey = vec3(dot(result.rgb, vec3(0.213, 0.715, 0.072)));
            result.rgb = max(mix(grey, result.rgb, 1.0 + 0.22 * depth), 0.0);
        }
        """;

    readonly Shader shader = Raylib.LoadShaderFromMemory(VertexShader, isDimmed ? DimmedFragmentShader : FragmentShader);
    int? windowUniform, depthUniform;

    /// <param name="windowSize">The size of the window in pixels.</param>
    public void Enable(Vector2 windowSize, float dimming)
    {
        Rlgl.EnableShader(shader.Id);
        Rlgl.SetUniform(windowUniform ??= Raylib.GetShaderLocation(shader, "window"), &windowSize, (int)ShaderUniformDataType.Vec2, 1);
        if (isDimmed) Rlgl.SetUniform(depthUniform ??= Raylib.GetShaderLocation(shader, "depth"), &dimming, (int)ShaderUniformDataType.Float, 1);
    }

    public void Dispose() => Raylib.UnloadShader(shader);
}
