namespace Trillium.Kit;

/// <summary>What levels bring a feature: the win screen shows what came with the last one, and at home all that came since the last visit
/// flies in. It is the player's already; this is for the eye.</summary>
public sealed class LevelGain(string picture)
{
    public string Picture { get; set; } = picture;

    /// <summary>Whether the win screen names it; what every win brings alike goes without saying.</summary>
    public bool IsTold { get; init; } = true;

    public int OfLastLevel { get; private set; }
    public int SinceHome { get; private set; }

    public void Add(int amount)
    {
        OfLastLevel += amount;
        SinceHome += amount;
    }

    internal void BeginLevel() => OfLastLevel = 0;

    /// <summary>Home has shown it.</summary>
    public void OnShown() => SinceHome = 0;
}
