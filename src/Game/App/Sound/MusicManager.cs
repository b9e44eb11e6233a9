using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Plays the background music of screens and levels.</summary>
public static class MusicManager
{
    const float Volume = 0.5f;

    static RunState State => Game.Current.Get(() => new RunState());

    public static void PlayMusicAtHome() => PlayMusic(SpecialThemeManager.I.CurrentTheme?.MusicPieces.FirstOrDefault() ?? "MusicBG1");

    public static void PlayMusicAtGame()
    {
        var level = GameData.LevelNumber;
        PlayMusic((Game.Current.Find<Gameplay>()?.Mode.Place ?? Places.I.FindForLevel(level)).GetMusic(level));
    }

    /// <summary>Plays a piece of music. <paramref name="customArrangement"/> overrides those of events and seasons.</summary>
    public static void PlayMusic(string piece, Arrangement? customArrangement = null)
    {
        (State.Piece, State.CustomArrangement) = (piece, customArrangement);
        var season = SpecialThemeManager.I.CurrentTheme;
        // Events are shorter than seasons, so they take precedence.
        var arrangement = customArrangement ?? Features.I.Music ?? (season?.MusicPieces.Contains(piece) == true ? null : season?.Music);
        Sounds.I.Music.Play(arrangement?.GetName(piece) ?? piece, Volume);
    }

    /// <summary>Continues the current piece with the arrangement that applies now.</summary>
    public static void RefreshCurrentMusic()
    {
        if (State.Piece is { } piece) PlayMusic(piece, State.CustomArrangement);
    }

    sealed class RunState
    {
        public string? Piece;
        public Arrangement? CustomArrangement;
    }
}
