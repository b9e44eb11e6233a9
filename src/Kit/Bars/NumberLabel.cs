using System.Globalization;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A number that counts up and down to its new value instead of jumping.</summary>
public class NumberLabel(TextStyle style) : Label("0", style)
{
    const float CountTime = 0.3f;
    Tween? counting;

    /// <summary>Setting it shows the value without animation.</summary>
    public long Value
    {
        get;
        set
        {
            field = value;
            counting?.Kill();
            Show(value);
        }
    }

    /// <summary>Converts the value to text; "65,000" by default.</summary>
    public Func<long, string> Formatter { get; init; } = GroupThousands;

    public static string GroupThousands(long value) => value.ToString("#,0", CultureInfo.InvariantCulture);

    public void CountTo(long value)
    {
        var from = Value;
        Value = value;
        Show(from);
        counting = Scope.Change(0, 1, CountTime, progress => Show(progress < 1 ? from + (long)((value - from) * progress) : value))
            .With(Ease.Linear).InRealTime();
    }

    void Show(long value) => Text = Formatter(value);
}
