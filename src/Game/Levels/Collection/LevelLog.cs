namespace Trillium.Levels;

/// <summary>Log methods for the Levels folder, which does not reference the engine.</summary>
public sealed record LevelLog(Action<string> Info, Action<string> Error)
{
    public static readonly LevelLog Silent = new(_ => { }, _ => { });
}
