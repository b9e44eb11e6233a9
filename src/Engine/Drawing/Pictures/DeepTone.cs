using SkiaSharp;

namespace Trillium.Engine;

/// <summary>The colours in which a picture lies behind what is looked at: deep, but never dull.</summary>
/// <param name="Saturation">How much stronger its own colours become.</param>
/// <param name="Top">What it is multiplied by at its top; three more follow down to its foot.</param>
/// <param name="Light">A round light behind the head of what lies before it.</param>
/// <param name="Ground">Covers most of its foot.</param>
public sealed record DeepTone(float Saturation, Color Top, Color Middle, Color Low, Color Foot, Color Light, Color Ground)
{
    /// <summary>Makes the colours of the layer stronger that is drawn with it.</summary>
    internal static SKColorFilter Strengthen(float saturation)
    {
        const float red = 0.213f, green = 0.715f, blue = 0.072f;
        var (own, rest) = (saturation, 1 - saturation);
        return SKColorFilter.CreateColorMatrix(
        [
            red * rest + own, green * rest, blue * rest, 0, 0,
            red * rest, green * rest + own, blue * rest, 0, 0,
            red * rest, green * rest, blue * rest + own, 0, 0,
            0, 0, 0, 1, 0,
        ]);
    }

    internal void Paint(SKCanvas canvas, float width, float height)
    {
        SKPoint top = new(0, 0), foot = new(0, height);
        using var deep = SKShader.CreateLinearGradient(
            top, foot, [Of(Top), Of(Middle), Of(Low), Of(Foot)], [0, 0.55f, 0.75f, 1], SKShaderTileMode.Clamp);
        using var ground = SKShader.CreateLinearGradient(
            top, foot, [Of(Ground, 0), Of(Ground, 0.88f)], [0.64f, 0.8f], SKShaderTileMode.Clamp);
        using var light = SKShader.CreateRadialGradient(
            new(width / 2, height * 0.224f), height * 0.323f, [Of(Light, 0.5f), Of(Light, 0.2f), Of(Light, 0)], [0, 0.5f, 1], SKShaderTileMode.Clamp);
        foreach (var (shader, blend) in new[] { (deep, SKBlendMode.Multiply), (ground, SKBlendMode.SrcOver), (light, SKBlendMode.Screen) })
        {
            using var paint = new SKPaint { Shader = shader, BlendMode = blend, IsDither = true };
            canvas.DrawRect(0, 0, width, height, paint);
        }
    }

    static SKColor Of(Color color, float alpha = 1) => new(color.R, color.G, color.B, color.WithAlpha(alpha).A);
}
