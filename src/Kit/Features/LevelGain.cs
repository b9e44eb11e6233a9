namespace Trillium.Kit;

/// <summary>Counts what the player collects for a feature in levels, such as points.</summary>
public sealed class LevelGain(string picture)
{
    public string Picture { get; set; } = picture;

    /// <summary>Whether the win screen shows the amount.</summary>
    public bool IsShownAfterWin { get; init; } = true;

    public int FromLastLevel { get; private set; }
    /// <summary>Amount that the home screen has not shown yet.</summary>
    public int NotShownAtHome { get; private set; }

    public void Add(int amount)
    {
        FromLastLevel += amount;
        NotShownAtHome += amount;
    }

    internal void BeginLevel() => FromLastLevel = 0;

    /// <summary>Called when the home screen has shown the amount, or when a new season makes it obsolete.</summary>
    public void MarkShown() => NotShownAtHome = 0;
}
