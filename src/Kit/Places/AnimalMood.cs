namespace Trillium.Kit;

/// <summary>What has happened in the game. The animal in the background scene reacts to it.</summary>
public enum AnimalMood
{
    /// <summary>A level starts or continues.</summary>
    Calm,
    /// <summary>Three tiles were matched.</summary>
    Triple,
    Won,
    Lost,
}
