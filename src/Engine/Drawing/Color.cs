using System.Globalization;

namespace Trillium.Engine;

/// <summary>A colour with straight (not premultiplied) alpha.</summary>
public readonly record struct Color(byte R, byte G, byte B, byte A = 255)
{
    public static readonly Color White = new(255, 255, 255);

    /// <summary>Parses "#RRGGBB" or "#RRGGBBAA". Returns white if the text is invalid.</summary>
    public static implicit operator Color(string hex)
    {
        var digits = hex.AsSpan().TrimStart('#');
        if (!uint.TryParse(digits, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var value)) return White;
        return digits.Length switch
        {
            6 => new((byte)(value >> 16), (byte)(value >> 8), (byte)value),
            8 => new((byte)(value >> 24), (byte)(value >> 16), (byte)(value >> 8), (byte)value),
            _ => White,
        };
    }

    public Color WithAlpha(float alpha) => this with { A = ToByte(alpha) };

    public static Color Lerp(Color from, Color to, float amount) => new(
        Mix(from.R, to.R, amount), Mix(from.G, to.G, amount), Mix(from.B, to.B, amount), Mix(from.A, to.A, amount));

    public static Color operator *(Color a, Color b) =>
        new((byte)(a.R * b.R / 255), (byte)(a.G * b.G / 255), (byte)(a.B * b.B / 255), (byte)(a.A * b.A / 255));

    static byte Mix(byte from, byte to, float amount) => (byte)Math.Clamp(from + (to - from) * amount + 0.5f, 0, 255);

    static byte ToByte(float fraction) => (byte)(Math.Clamp(fraction, 0, 1) * 255 + 0.5f);
}
