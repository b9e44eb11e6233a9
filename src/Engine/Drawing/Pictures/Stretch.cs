using System.Globalization;

namespace Trillium.Engine;

/// <summary>What of a picture may stretch while its corners keep their size; an axis whose two numbers are the same does not.</summary>
readonly record struct Stretch(float Left, float Right, float Top, float Bottom)
{
    /// <summary>Reads a picture's own remark, such as "Stretch between x 80 and 400; in height between y 74 and 76."</summary>
    public static Stretch Read(string remark)
    {
        var words = remark.Split(' ');
        var (left, right) = Along("x");
        var (top, bottom) = Along("y");
        return new(left, right, top, bottom);

        (float, float) Along(string axis) => words.AsSpan(Math.Max(0, Array.IndexOf(words, axis))) switch
        {
            [var name, var from, "and", var to, ..] when name == axis => (Number(from), Number(to)),
            _ => default,
        };
    }

    static float Number(string word) => float.Parse(word.TrimEnd('.', ',', ';'), CultureInfo.InvariantCulture);
}
