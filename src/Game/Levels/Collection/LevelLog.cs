namespace Trillium.Levels;

/// <summary>Where the levels' lines go; nowhere until the game gives its own log.</summary>
public sealed record LevelLog(Action<string> Info, Action<string> Error)
{
    public static readonly LevelLog Silent = new(_ => { }, _ => { });
}
