using SkiaSharp;

namespace Trillium.Engine;

/// <summary>The colours given to a picture that is used as a backdrop.</summary>
/// <param name="Saturation">Multiplies the saturation of the picture.</param>
/// <param name="Top">Multiplied with the top of the picture. The gradient continues with the next three colours.</param>
/// <param name="Light">A round light in the upper part.</param>
/// <param name="Ground">Covers the bottom almost completely.</param>
public sealed record BackdropTone(float Saturation, Color Top, Color Middle, Color LowerMiddle, Color Bottom, Color Light, Color Ground)
{
    internal static SKColorFilter CreateSaturationFilter(float saturation)
    {
        const float red = 0.213f, green = 0.715f, blue = 0.072f;
        var (kept, greyAmount) = (saturation, 1 - saturation);
        return SKColorFilter.CreateColorMatrix(
        [
            red * greyAmount + kept, green * greyAmount, blue * greyAmount, 0, 0,
            red * greyAmount, green * greyAmount + kept, blue * greyAmount, 0, 0,
            red * greyAmount, green * greyAmount, blue * greyAmount + kept, 0, 0,
            0, 0, 0, 1, 0,
        ]);
    }

    internal void Paint(SKCanvas canvas, float width, float height)
    {
        SKPoint top = new(0, 0), bottom = new(0, height);
        using var gradient = SKShader.CreateLinearGradient(
            top, bottom, [ToSkia(Top), ToSkia(Middle), ToSkia(LowerMiddle), ToSkia(Bottom)], [0, 0.55f, 0.75f, 1], SKShaderTileMode.Clamp);
        using var ground = SKShader.CreateLinearGradient(
            top, bottom, [ToSkia(Ground, 0), ToSkia(Ground, 0.88f)], [0.64f, 0.8f], SKShaderTileMode.Clamp);
        using var light = SKShader.CreateRadialGradient(
            new(width / 2, height * 0.224f), height * 0.323f, [ToSkia(Light, 0.5f), ToSkia(Light, 0.2f), ToSkia(Light, 0)], [0, 0.5f, 1],
            SKShaderTileMode.Clamp);
        foreach (var (shader, blend) in new[] { (gradient, SKBlendMode.Multiply), (ground, SKBlendMode.SrcOver), (light, SKBlendMode.Screen) })
        {
            using var paint = new SKPaint { Shader = shader, BlendMode = blend, IsDither = true };
            canvas.DrawRect(0, 0, width, height, paint);
        }
    }

    static SKColor ToSkia(Color color, float alpha = 1) => new(color.R, color.G, color.B, color.WithAlpha(alpha).A);
}
