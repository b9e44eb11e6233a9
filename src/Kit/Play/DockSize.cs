namespace Trillium.Kit;

/// <summary>How many places a dock has.</summary>
public static class DockSize
{
    public const int Usual = 7;
    /// <summary>With the place that a booster adds.</summary>
    public const int Most = Usual + 1;
}
