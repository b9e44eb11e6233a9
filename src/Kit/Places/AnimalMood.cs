namespace Trillium.Kit;

/// <summary>An event to which an animal reacts.</summary>
public enum AnimalMood
{
    /// <summary>A level starts or continues, or a booster returns tiles.</summary>
    Calm,
    /// <summary>Three tiles were matched.</summary>
    Triple,
    Won,
    Lost,
}
