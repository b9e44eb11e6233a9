namespace Trillium.Kit;

/// <summary>Counts what the player has collected for a feature, only to show it: the win screen shows the amount of the last level, the home screen
/// that since its last visit.</summary>
public sealed class LevelGain(string picture)
{
    public string Picture { get; set; } = picture;

    /// <summary>Whether the win screen shows it. False for amounts that are the same after every win.</summary>
    public bool IsShownAfterWin { get; init; } = true;

    public int FromLastLevel { get; private set; }
    public int SinceLastHomeVisit { get; private set; }

    public void Add(int amount)
    {
        FromLastLevel += amount;
        SinceLastHomeVisit += amount;
    }

    internal void BeginLevel() => FromLastLevel = 0;

    /// <summary>Called when the home screen has shown the amount.</summary>
    public void MarkShown() => SinceLastHomeVisit = 0;
}
