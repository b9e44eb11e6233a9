namespace Trillium.Kit;

/// <summary>The mood of a place's animal.</summary>
public enum AnimalMood
{
    /// <summary>A level starts or continues.</summary>
    Calm,
    /// <summary>Three tiles were matched.</summary>
    Triple,
    Won,
    Lost,
}
