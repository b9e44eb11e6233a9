namespace Trillium.Board;

/// <summary>Matches in quick succession. Each leaves the next one a little less time; when that is up, the chain is over.</summary>
public sealed class ComboChain
{
    /// <summary>The first match is the second link: the chain itself is the first.</summary>
    const int FirstMatch = 2;

    /// <summary>Seconds for the next match, after the first one, the second and so on; from then on always the last.</summary>
    static readonly float[] windows = [9, 8, 7, 6, 5.5f, 5, 4.5f, 4, 3.5f];

    /// <summary>The bar takes a moment to fill, and another to be cleared away: a match still counts in both.</summary>
    const float Filling = 0.1f, Clearing = 0.38f;

    float left;

    /// <summary>1 at rest, and one more with every match.</summary>
    public int ComboIndex { get; private set; } = 1;

    /// <summary>What is left of the time for the next match, from 1 to 0.</summary>
    public float Share => ComboIndex < FirstMatch ? 0 : Math.Clamp((left - Clearing) / Window, 0, 1);

    /// <summary>How many steps higher than the first match the present one sounds. At its highest the tune turns round, and climbs anew from the
    /// middle: every sixth match is a summit.</summary>
    public int Step => Math.Max(0, ComboIndex - FirstMatch) switch { < 2 and var match => match, var match => 2 + Math.Abs((match + 1) % 6 - 3) };

    float Window => windows[Math.Min(ComboIndex - FirstMatch, windows.Length - 1)];

    public void Match()
    {
        ComboIndex++;
        left = Filling + Window + Clearing;
    }

    /// <summary>Lets time pass; tells whether the chain has ended with it.</summary>
    public bool Pass(float seconds)
    {
        if (ComboIndex < FirstMatch) return false;
        left -= seconds;
        if (left > 0) return false;
        ComboIndex = 1;
        return true;
    }
}
