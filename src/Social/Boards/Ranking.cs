namespace Trillium.Social;

/// <summary>The ids of the rankings that there are.</summary>
public static class Ranking
{
    public const string Players = "Players", Teams = "Teams", Season = "iAj1RaADl6qmUnK8l69b";
}
