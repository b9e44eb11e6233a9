namespace Trillium.Kit;

/// <summary>What a place's animal feels.</summary>
public enum PlaceMood
{
    /// <summary>A level begins or goes on.</summary>
    Calm,
    Triple,
    Won,
    Lost,
}
