namespace Trillium.Engine;

/// <summary>A timeline of tweens and calls. Each tween reads its start value when it begins.</summary>
public sealed class Sequence() : Tween(0)
{
    readonly record struct Part(double Start, Tween Tween);

    readonly List<Part> parts = [];
    double lastAddedStart;
    double position;

    /// <summary>Adds a tween after all others.</summary>
    public Sequence Append(Tween tween) => Insert(Length, tween);

    /// <summary>Adds a tween that starts together with the tween or call added last.</summary>
    public Sequence Join(Tween tween) => Insert(lastAddedStart, tween);

    public Sequence Insert(double start, Tween tween)
    {
        tween.IsInSequence = true;
        // Sort by start time, so that several calls in one long frame are made in the right order.
        var index = parts.Count;
        while (index > 0 && parts[index - 1].Start > start) index--;
        parts.Insert(index, new(start, tween));
        lastAddedStart = start;
        Length = Math.Max(Length, start + tween.TotalLength);
        return this;
    }

    public Sequence Wait(float seconds)
    {
        Length += seconds;
        return this;
    }

    public Sequence Call(Action call) => Append(new CallTween(call));

    public Sequence CallAt(float start, Action call) => Insert(start, new CallTween(call));

    protected override void Apply(float eased, float progress)
    {
        var (from, to) = (position, progress * Length);
        position = to;
        if (to >= from)
        {
            // A call may cancel or complete this sequence. The other parts must then stay as they are.
            foreach (var part in parts)
                if (part.Start <= to && IsActive && position == to) part.Tween.GoTo(to - part.Start);
        }
        else
        {
            // When running backward, only restore values. Calls are repeated when it runs forward again.
            for (var i = parts.Count - 1; i >= 0 && IsActive && position == to; i--)
            {
                var (start, tween) = parts[i];
                if (start > from) continue;
                if (start >= to) tween.Rewind();
                else if (tween.Length > 0) tween.GoTo(to - start);
            }
        }
    }

    protected override void RestoreStart()
    {
        position = 0;
        for (var i = parts.Count - 1; i >= 0; i--) parts[i].Tween.Rewind();
    }
}
