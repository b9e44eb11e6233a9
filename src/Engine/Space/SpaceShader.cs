using System.Numerics;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Draws many solids in one call, by instancing.</summary>
sealed unsafe class SpaceShader : IDisposable
{
    public const int MaxInstances = 512;

    static readonly string vertexShader = FormattableString.Invariant($$"""
        #version 330
        layout(location = 0) in vec3 side; layout(location = 1) in vec3 offset; layout(location = 2) in vec3 normal;
        layout(location = 3) in vec4 turn; layout(location = 4) in vec4 position; layout(location = 5) in vec4 size;
        layout(location = 6) in vec4 cell; layout(location = 7) in vec4 upper; layout(location = 8) in vec4 flank; layout(location = 9) in vec4 lower;
        uniform mat4 camera;
        uniform vec2 start;
        out vec3 body, foot, picture, shade, state;
        vec3 turned(vec3 v) { return v + 2.0 * cross(turn.xyz, cross(turn.xyz, v) + turn.w * v); }
        void main() {
            vec3 place = side * size.xyz * 0.5 + offset;
            vec3 world = position.xyz + position.w * turned(place), up = turned(normal);
            float light = 0.86 + dot(up, vec3(-0.06, 0.14, 0.05));
            body = mix(flank.rgb, upper.rgb, max(normal.y, 0.0)) * light;
            foot = lower.rgb * light;
            // Pictures are upright on solids turned by 180 degrees about y: the edge with the highest local z is the lower one.
            vec3 share = place / size.xyz + 0.5;
            picture = vec3(cell.xy + (normal.y < -0.9 ? vec2(0.0) : cell.zw * vec2(1.0 - share.x, share.z)), (share.y - 0.34) * 24.0);
            vec2 ray = world.xz + vec2({{ShadowMap.Slant.X}}, {{ShadowMap.Slant.Y}}) * world.y - start;
            shade = vec3(ray / vec2({{ShadowMap.Size.X}}, {{ShadowMap.Size.Y}}), world.y);
            // Sides that face the player are in the shadow of their own solid. The full shadow would hide their colours.
            state = vec3(flank.a, upper.a, size.w * (0.3 + 0.7 * max(up.y, 0.0)));
            gl_Position = camera * vec4(world, 1.0);
        }
        """);

    const string fragmentShader = """
        #version 330
        in vec3 body, foot, picture, shade, state;
        uniform sampler2D faces, shades;
        out vec4 result;
        // Returns 1 for white and cream, and 0 for other colours. White begins between low and high.
        float whiteness(vec3 colour, float low, float high) {
            return smoothstep(low, high, min(colour.r, min(colour.g, colour.b))) * smoothstep(0.85, 0.9, colour.g / max(colour.r, 0.01));
        }
        // Tints covered solids: white turns blue, other colours are multiplied with blue.
        vec3 covered(vec3 colour, float white, float strength) {
            const vec3 shade = vec3(0.74, 0.81, 1.0);
            return mix(colour * mix(vec3(1.0), shade, strength), max(colour.r, colour.g) * shade, white);
        }
        void main() {
            vec4 face = texture(faces, picture.xy);
            vec3 own = mix(foot, body, clamp(picture.z, 0.0, 1.0));
            if (state.y > 0.5) {
                // Pictures on white solids stay almost as bright. Coloured solids, such as gifts, must differ more from free ones.
                float strength = mix(1.0, 0.25, whiteness(body, 0.45, 0.55));
                own = covered(own, whiteness(own, 0.45, 0.55), strength);
                face.rgb = covered(face.rgb, whiteness(face.rgb, 0.62, 0.82), strength);
            }
            vec4 colour = vec4(own, 1.0) * state.x * (1.0 - face.a) + face;
            // Chebyshev's inequality: the maximum light that passes solids with this mean height and deviation.
            vec2 above = texture(shades, shade.xy).rg;
            float gap = max(above.x - shade.z - 0.04, 0.0);
            float dark = state.z / (1.0 + 0.4 * gap) * gap * gap / (above.y * above.y + gap * gap + 0.0004);
            result = colour * (1.0 - dark) + vec4(mix(body, vec3(0.10, 0.25, 0.36), state.x), 1.0) * dark;
        }
        """;

    readonly Shader shader = Raylib.LoadShaderFromMemory(vertexShader, fragmentShader);
    readonly uint vertexArray = Rlgl.LoadVertexArray(), indexBuffer, vertexBuffer, instanceBuffer;
    readonly int indexCount;

    /// <summary>The data of one solid. Top, Side and LowerSide are colours. The W components contain the scale (Position), the strength of shadows on
    /// the solid (Size), 1 if it is covered (Top), and 0 if only its face is visible (Side).</summary>
    public record struct Instance(Quaternion Rotation, Vector4 Position, Vector4 Size, Rect Cell, Vector4 Top, Vector4 Side, Vector4 LowerSide);

    public SpaceShader()
    {
        Raylib.SetShaderValue(shader, Raylib.GetShaderLocation(shader, "shades"), 1, ShaderUniformDataType.Int);
        var mesh = new SolidMesh();
        indexCount = mesh.Indices.Count;
        Rlgl.EnableVertexArray(vertexArray);
        fixed (ushort* first = mesh.Indices.ToArray()) indexBuffer = Rlgl.LoadVertexBufferElement(first, indexCount * sizeof(ushort), false);
        fixed (SolidMesh.MeshVertex* first = mesh.Vertices.ToArray())
            vertexBuffer = Rlgl.LoadVertexBuffer(first, mesh.Vertices.Count * sizeof(SolidMesh.MeshVertex), false);
        for (var i = 0; i < 3; i++) SetAttribute(i, 3, sizeof(SolidMesh.MeshVertex), i * sizeof(Vector3), 0);
        instanceBuffer = Rlgl.LoadVertexBuffer(null, MaxInstances * sizeof(Instance), true);
        for (var i = 0; i < sizeof(Instance) / sizeof(Vector4); i++) SetAttribute(3 + i, 4, sizeof(Instance), i * sizeof(Vector4), 1);
        Rlgl.DisableVertexArray();

        static void SetAttribute(int location, int componentCount, int stride, int offset, int divisor)
        {
            Rlgl.SetVertexAttribute((uint)location, componentCount, Rlgl.FLOAT, false, stride, offset);
            Rlgl.SetVertexAttributeDivisor((uint)location, divisor);
            Rlgl.EnableVertexAttribute((uint)location);
        }
    }

    /// <param name="mapCorner">The x and z coordinates of the shadow map's corner on the left, nearest to the player.</param>
    public void Begin(SpaceCamera camera, Vector2 mapCorner, uint faceTexture, uint shadowTexture)
    {
        Raylib.SetShaderValueMatrix(shader, Raylib.GetShaderLocation(shader, "camera"), Matrix4x4.Transpose(camera.Matrix));
        Raylib.SetShaderValue(shader, Raylib.GetShaderLocation(shader, "start"), mapCorner, ShaderUniformDataType.Vec2);
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        Rlgl.EnableDepthTest();
        Rlgl.EnableScissorTest();
        Rlgl.EnableShader(shader.Id);
        Rlgl.ActiveTextureSlot(1);
        Rlgl.EnableTexture(shadowTexture);
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(faceTexture);
        Rlgl.EnableVertexArray(vertexArray);
    }

    public void Draw(ReadOnlySpan<Instance> instances)
    {
        fixed (Instance* first = instances) Rlgl.UpdateVertexBuffer(instanceBuffer, first, instances.Length * sizeof(Instance), 0);
        Rlgl.DrawVertexArrayElementsInstanced(0, indexCount, null, instances.Length);
    }

    public static void End()
    {
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.DisableScissorTest();
        Rlgl.DisableDepthTest();
        Rlgl.SetBlendMode(BlendMode.Alpha);
    }

    public void Dispose()
    {
        Rlgl.UnloadVertexArray(vertexArray);
        foreach (var buffer in (ReadOnlySpan<uint>)[indexBuffer, vertexBuffer, instanceBuffer]) Rlgl.UnloadVertexBuffer(buffer);
        Raylib.UnloadShader(shader);
    }
}
