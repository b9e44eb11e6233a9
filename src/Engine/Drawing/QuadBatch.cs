using System.Numerics;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Collects the quads of a frame and has them drawn, one call for each run with the same texture and clip.</summary>
sealed unsafe class QuadBatch : IDisposable
{
    /// <summary>As many as 16-bit indices reach.</summary>
    const int MostQuads = ushort.MaxValue / 4;

    readonly Vertex[] vertices = new Vertex[MostQuads * 4];
    readonly List<Run> runs = [];
    readonly uint array, vertexBuffer, indexBuffer;
    readonly int* locations = Rlgl.GetShaderLocsDefault();
    int quads;
    int width, height;

    record struct Run(uint Texture, Clip Clip, int Start);

    public QuadBatch()
    {
        array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(array);
        vertexBuffer = Rlgl.LoadVertexBuffer(null, vertices.Length * sizeof(Vertex), true);
        Describe(ShaderLocationIndex.VertexPosition, 2, Rlgl.FLOAT, 0);
        Describe(ShaderLocationIndex.VertexTexcoord01, 2, Rlgl.FLOAT, sizeof(Vector2));
        Describe(ShaderLocationIndex.VertexColor, 4, Rlgl.UNSIGNED_BYTE, 2 * sizeof(Vector2));
        fixed (ushort* indices = Corners()) indexBuffer = Rlgl.LoadVertexBufferElement(indices, MostQuads * 6 * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
    }

    /// <summary>Starts a frame of this size in pixels.</summary>
    public void Begin(int width, int height) => (this.width, this.height) = (width, height);

    /// <summary>Four corners to fill in, clockwise from the upper left.</summary>
    public Span<Vertex> Add(uint texture, in Clip clip)
    {
        if (quads == MostQuads) Flush();
        if (runs.Count == 0 || runs[^1].Texture != texture || runs[^1].Clip != clip) runs.Add(new(texture, clip, quads));
        return vertices.AsSpan(quads++ * 4, 4);
    }

    /// <summary>Draws what was collected.</summary>
    public void Flush()
    {
        if (quads == 0) return;
        // Has raylib draw its own things first, which ends with no shader set.
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        Rlgl.EnableShader(Rlgl.GetShaderIdDefault());
        Rlgl.SetUniformMatrix(locations[(int)ShaderLocationIndex.MatrixMvp],
            Matrix4x4.Transpose(Matrix4x4.CreateOrthographicOffCenter(0, width, height, 0, -1, 1)));
        var white = Vector4.One;
        Rlgl.SetUniform(locations[(int)ShaderLocationIndex.ColorDiffuse], &white, (int)ShaderUniformDataType.Vec4, 1);
        // A mirrored picture shows its back.
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableScissorTest();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableVertexArray(array);
        fixed (Vertex* first = vertices) Rlgl.UpdateVertexBuffer(vertexBuffer, first, quads * 4 * sizeof(Vertex), 0);

        for (var i = 0; i < runs.Count; i++)
        {
            var (texture, clip, start) = runs[i];
            var end = i + 1 < runs.Count ? runs[i + 1].Start : quads;
            Rlgl.Scissor(clip.X, height - clip.Y - clip.Height, clip.Width, clip.Height);
            Rlgl.EnableTexture(texture);
            Rlgl.DrawVertexArrayElements(start * 6, (end - start) * 6, null);
        }

        Rlgl.DisableTexture();
        Rlgl.DisableVertexArray();
        Rlgl.DisableScissorTest();
        Rlgl.EnableBackfaceCulling();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.DisableShader();
        runs.Clear();
        quads = 0;
    }

    public void Dispose()
    {
        Rlgl.UnloadVertexArray(array);
        Rlgl.UnloadVertexBuffer(vertexBuffer);
        Rlgl.UnloadVertexBuffer(indexBuffer);
    }

    void Describe(ShaderLocationIndex what, int parts, int type, int offset)
    {
        var location = (uint)locations[(int)what];
        Rlgl.SetVertexAttribute(location, parts, type, type == Rlgl.UNSIGNED_BYTE, sizeof(Vertex), offset);
        Rlgl.EnableVertexAttribute(location);
    }

    /// <summary>Two triangles for each quad.</summary>
    static ushort[] Corners()
    {
        ReadOnlySpan<int> corners = [0, 3, 2, 0, 2, 1];
        var all = new ushort[MostQuads * 6];
        for (var i = 0; i < all.Length; i++) all[i] = (ushort)(i / 6 * 4 + corners[i % 6]);
        return all;
    }
}
