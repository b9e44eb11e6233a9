namespace Trillium.Engine;

/// <summary>Tweens and calls set on one time line. A part reads its start values when its own moment comes.</summary>
public sealed class Sequence() : Tween(0)
{
    readonly record struct Part(double Start, Tween Tween);

    readonly List<Part> parts = [];
    double lastStart;
    double position;

    /// <summary>After all that is there.</summary>
    public Sequence Append(Tween tween) => Insert(Length, tween);

    /// <summary>Beside the part added last, starting with it.</summary>
    public Sequence Join(Tween tween) => Insert(lastStart, tween);

    public Sequence Insert(double at, Tween tween)
    {
        tween.InSequence = true;
        // By start, equal starts in the order of adding, so that a long frame makes its calls in the right order.
        var place = parts.Count;
        while (place > 0 && parts[place - 1].Start > at) place--;
        parts.Insert(place, new(at, tween));
        lastStart = at;
        Length = Math.Max(Length, at + tween.Whole);
        return this;
    }

    public Sequence Wait(float seconds)
    {
        Length += seconds;
        return this;
    }

    public Sequence Call(Action call) => Append(new Call(call));

    public Sequence CallAt(float at, Action call) => Insert(at, new Call(call));

    protected override void Apply(float eased, float share)
    {
        var (from, to) = (position, share * Length);
        position = to;
        if (to >= from)
        {
            // A part may end the whole, or bring it to its end; the others are then where they belong.
            foreach (var part in parts)
                if (part.Start <= to && IsActive && position == to) part.Tween.GoTo(to - part.Start);
        }
        else
        {
            // Backward the pictures return and nothing is called; what then lies ahead again will be called again.
            for (var i = parts.Count - 1; i >= 0 && IsActive && position == to; i--)
            {
                var (start, tween) = parts[i];
                if (start > from) continue;
                if (start >= to) tween.Rewind();
                else if (tween.Length > 0) tween.GoTo(to - start);
            }
        }
    }

    protected override void Restart()
    {
        position = 0;
        for (var i = parts.Count - 1; i >= 0; i--) parts[i].Tween.Rewind();
    }
}
