using System.Globalization;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Shows a number. <see cref="CountTo"/> counts up or down to a new one; setting <see cref="Value"/> changes it at once.</summary>
public class NumberLabel(TextStyle style) : Label("0", style)
{
    const float CountDuration = 0.3f;
    Tween? countTween;

    public long Value
    {
        get;
        set
        {
            field = value;
            countTween?.Kill();
            Show(value);
        }
    }

    /// <summary>Converts the value to text; by default with <see cref="GroupThousands"/>.</summary>
    public Func<long, string> Formatter { get; init; } = GroupThousands;

    /// <summary>Formats a number with commas between the thousands: "65,000". Use it for every number that players see and that can exceed
    /// 999.</summary>
    public static string GroupThousands(long value) => value.ToString("#,0", CultureInfo.InvariantCulture);

    public void CountTo(long value)
    {
        var startValue = Value;
        Value = value;
        Show(startValue);
        countTween = Scope.Change(0, 1, CountDuration, progress => Show(progress < 1 ? startValue + (long)((value - startValue) * progress) : value))
            .With(Ease.Linear).InRealTime();
    }

    void Show(long value) => Text = Formatter(value);
}
