using System.Globalization;

namespace Trillium.Engine;

/// <summary>The part of a picture that is stretched, unlike the corners. An axis with two equal values is scaled evenly.</summary>
readonly record struct Stretch(float Left, float Right, float Top, float Bottom)
{
    /// <summary>Parses the comment in a picture's file, such as "Stretch between x 80 and 400; in height between y 74 and 76."</summary>
    public static Stretch Read(string comment)
    {
        var words = comment.Split(' ');
        var (left, right) = ReadAxis("x");
        var (top, bottom) = ReadAxis("y");
        return new(left, right, top, bottom);

        (float, float) ReadAxis(string axisName) => words.AsSpan(Math.Max(0, Array.IndexOf(words, axisName))) switch
        {
            [var name, var from, "and", var to, ..] when name == axisName => (ParseNumber(from), ParseNumber(to)),
            _ => default,
        };
    }

    static float ParseNumber(string word) => float.Parse(word.TrimEnd('.', ',', ';'), CultureInfo.InvariantCulture);
}
