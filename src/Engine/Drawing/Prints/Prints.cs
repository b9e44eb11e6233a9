namespace Trillium.Engine;

/// <summary>The prints of one artwork, one for each size at which it is seen.</summary>
sealed class Prints(Artwork artwork, Press press)
{
    /// <summary>So many frames at one size tell a resting picture, worth a print of its own, from one that grows or shrinks.</summary>
    public const int RestingFrames = 12;
    readonly List<Print> prints = [];

    public IReadOnlyList<Print> All => prints;

    /// <summary>The print that looks best at this scale; none while the first is being made, which is for the scale at rest.
    /// What is fleeting makes do with the prints that are there, as long as one is large enough.</summary>
    public Print? Choose(float scale, float restingScale, int frame, bool isFleeting)
    {
        if (prints.Count == 0) Order(restingScale);
        Print? best = null, same = null, spare = null;
        var isLargeEnough = false;
        foreach (var print in prints)
        {
            if (MathF.Abs(print.Scale - scale) < scale * 0.002f) same = print;
            else if (!print.IsOrdered && print.LastFrame < frame - 1) spare = print;
            isLargeEnough |= print.IsOrdered && print.Scale > restingScale * 0.7f;
            if (print.Sheet is not null && (best is null || IsBetter(print.Scale, best.Scale, scale))) best = print;
        }
        if (isFleeting)
        {
            if (!isLargeEnough) Order(restingScale);
            best?.See(frame);
            return best;
        }
        if (same is null)
        {
            if (spare is null) prints.Add(spare = new(artwork));
            spare.Scale = scale;
            same = spare;
        }
        same.See(frame);
        if (!same.IsOrdered && same.Frames >= RestingFrames) press.Order(same);
        if (same.Sheet is not null) return same;
        best?.See(frame);
        return best;
    }

    public Print Order(float scale, bool isPatient = false)
    {
        var print = new Print(artwork) { Scale = scale };
        prints.Add(print);
        press.Order(print, isPatient);
        return print;
    }

    public void Drop(Print print) => prints.Remove(print);

    /// <summary>Shrinking looks better than growing, and the closer the better.</summary>
    static bool IsBetter(float candidate, float best, float scale) =>
        best < scale ? candidate > best : candidate >= scale && candidate < best;
}
