namespace Trillium.Kit;

/// <summary>What has happened in the level, to which the animal in the background reacts.</summary>
public enum AnimalMood
{
    /// <summary>A level starts or continues, or a booster returns tiles.</summary>
    Calm,
    /// <summary>Three tiles were matched.</summary>
    Triple,
    Won,
    Lost,
}
