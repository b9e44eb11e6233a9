using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Plays the music of the current place.</summary>
public static class MusicManager
{
    const float Volume = 0.5f;

    static Run ThisRun => Game.Current.Get(() => new Run());

    public static void PlayMusicAtHome() => PlayMusicAt(SpecialThemeManager.I.CurrentTheme?.MusicPieces.FirstOrDefault() ?? "MusicBG1");

    public static void PlayMusicAtGame()
    {
        var level = GameData.GetCurrentLevel() + 1;
        PlayMusicAt((Game.Current.Find<Gameplay>()?.Mode.Place ?? Places.I.FindForLevel(level)).GetMusic(level));
    }

    /// <summary>Plays a piece of music until the place changes. <paramref name="customArrangement"/> overrides those of events and seasons.</summary>
    public static void PlayMusicAt(string piece, Arrangement? customArrangement = null)
    {
        (ThisRun.Piece, ThisRun.CustomArrangement) = (piece, customArrangement);
        var season = SpecialThemeManager.I.CurrentTheme;
        // Events are shorter than seasons, so they take precedence.
        var arrangement = customArrangement ?? Features.I.Music ?? (season?.MusicPieces.Contains(piece) == true ? null : season?.Music);
        Sounds.I.Music.Play(arrangement?.GetName(piece) ?? piece, Volume);
    }

    /// <summary>Resumes the music of the current place after other music.</summary>
    public static void RefreshCurrentMusic()
    {
        if (ThisRun.Piece is { } piece) PlayMusicAt(piece, ThisRun.CustomArrangement);
    }

    sealed class Run
    {
        public string? Piece;
        public Arrangement? CustomArrangement;
    }
}
