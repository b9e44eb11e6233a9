namespace Trillium.Board;

/// <summary>Counts matches in quick succession (a combo). Each match reduces the time for the next one, down to a minimum.</summary>
public sealed class ComboChain
{
    /// <summary><see cref="ComboMultiplier"/> after the first match.</summary>
    const int FirstMultiplier = 2;

    /// <summary>Seconds allowed for the next match: after the first match, the second, and so on.</summary>
    static readonly float[] timeLimits = [9, 8, 7, 6, 5.5f, 5, 4.5f, 4, 3.5f];

    /// <summary>Seconds added to the time limit: while the bar fills, and after it is empty.</summary>
    const float FillTime = 0.1f, ClearTime = 0.38f;

    float timeLeft;

    /// <summary>Number of matches in the current combo, plus 1.</summary>
    public int ComboMultiplier { get; private set; } = 1;

    /// <summary>Remaining share of the time allowed for the next match, from 0 to 1.</summary>
    public float RemainingTimeShare => ComboMultiplier < FirstMultiplier ? 0 : Math.Clamp((timeLeft - ClearTime) / TimeLimit, 0, 1);

    /// <summary>Pitch of the sound for the current match, as the number of notes above that of the first match.</summary>
    public int Step => Math.Max(0, ComboMultiplier - FirstMultiplier) switch { < 2 and var i => i, var i => 2 + Math.Abs((i + 1) % 6 - 3) };

    float TimeLimit => timeLimits[Math.Min(ComboMultiplier - FirstMultiplier, timeLimits.Length - 1)];

    public void AddMatch()
    {
        ComboMultiplier++;
        timeLeft = FillTime + TimeLimit + ClearTime;
    }

    /// <summary>Advances the timer for the next match. Returns whether the combo has just ended.</summary>
    public bool Advance(float seconds)
    {
        if (ComboMultiplier < FirstMultiplier) return false;
        timeLeft -= seconds;
        if (timeLeft > 0) return false;
        ComboMultiplier = 1;
        return true;
    }
}
