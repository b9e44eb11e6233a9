namespace Trillium.Kit;

/// <summary>What has happened in the level. The animal in the background reacts to it. Other screens use the same reactions.</summary>
public enum AnimalMood
{
    /// <summary>A level starts or continues.</summary>
    Calm,
    /// <summary>Three tiles were matched.</summary>
    Triple,
    Won,
    Lost,
}
