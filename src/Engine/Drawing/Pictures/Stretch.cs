using System.Globalization;
using System.Text.RegularExpressions;

namespace Trillium.Engine;

/// <summary>What of a picture may stretch while its corners keep their size; an axis whose two numbers are the same does not.</summary>
readonly partial record struct Stretch(float Left, float Right, float Top, float Bottom)
{
    /// <summary>Reads a picture's own remark, such as "Stretch between x 80 and 400; in height between y 74 and 76."</summary>
    public static Stretch Read(string remark)
    {
        if (!remark.Contains("Stretch", StringComparison.OrdinalIgnoreCase)) return default;
        var (left, right) = Between('x');
        var (top, bottom) = Between('y');
        return new(left, right, top, bottom);

        (float, float) Between(char axis)
        {
            foreach (Match match in Range().Matches(remark))
                if (match.Groups[1].ValueSpan[0] == axis) return (Number(match.Groups[2]), Number(match.Groups[3]));
            return default;
        }
    }

    static float Number(Group group) => float.Parse(group.ValueSpan, CultureInfo.InvariantCulture);

    [GeneratedRegex(@"\b([xy]) (\d+(?:\.\d+)?) and (\d+(?:\.\d+)?)")]
    private static partial Regex Range();
}
