using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Which music belongs to which place.</summary>
public static class MusicManager
{
    const float Volume = 0.5f;

    static Run ThisRun => Game.Current.Get(() => new Run());

    public static void PlayMusicAtHome() => PlayMusicAt(SpecialThemeManager.I.CurrentTheme?.Pieces.FirstOrDefault() ?? "MusicBG1");

    public static void PlayMusicAtGame()
    {
        var level = GameData.GetCurrentLevel() + 1;
        PlayMusicAt((Game.Current.Find<Gameplay>()?.Mode.Place ?? Places.I.OfLevel(level)).MusicOf(level));
    }

    /// <summary>For a place that has a piece of its own.</summary>
    /// <param name="own">How it is played there, whatever event or season there is.</param>
    public static void PlayMusicAt(string piece, Arrangement? own = null)
    {
        (ThisRun.Piece, ThisRun.Own) = (piece, own);
        var season = SpecialThemeManager.I.CurrentTheme;
        // An event lasts for days, a season for weeks.
        var arrangement = own ?? Features.I.Music ?? (season?.Pieces.Contains(piece) == true ? null : season?.Music);
        Sounds.I.Music.Play(arrangement?.Of(piece) ?? piece, Volume);
    }

    /// <summary>Goes back to the music of the place, after something had its own.</summary>
    public static void RefreshCurrentMusic()
    {
        if (ThisRun.Piece is { } piece) PlayMusicAt(piece, ThisRun.Own);
    }

    sealed class Run
    {
        public string? Piece;
        public Arrangement? Own;
    }
}
