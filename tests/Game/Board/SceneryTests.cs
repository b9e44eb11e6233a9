using Trillium.Engine;
using Trillium.Kit;
using Trillium.Object3D;
using Trillium.SpecialWeek;

namespace Trillium.Tests;

public sealed class SceneryTests : IDisposable
{
    readonly string originalFolder = Content.Folder;

    // A missing part is logged only when its picture is loaded. Another path to the same folder makes the game load all pictures again.
    public SceneryTests() => Content.Folder = Path.Combine(originalFolder, ".");

    public void Dispose() => Content.Folder = originalFolder;

    /// <summary>Players would see a pink cross in place of a missing part.</summary>
    [Fact]
    public void Drawings_of_non_seasonal_places_contain_all_parts()
    {
        List<string> warnings = [];
        using var logSubscription = Log.Capture(warnings.Add, LogLevel.Warning);
        var game = new Game();
        var input = new InputSimulator(game);
        var canvas = game.Root.Add(new Canvas());
        var placeIndices = Enumerable.Range(0, 2 * Scenery.LevelPlaces.Count);
        IEnumerable<Place> places = [Places.I.Home, .. placeIndices.Select(i => Places.I.FindForLevel(i * Places.LevelsPerPlace + 1))];
        foreach (var place in places)
        {
            var view = canvas.Add(new PlaceView(place));
            foreach (var mood in Enum.GetValues<AnimalMood>())
            {
                view.React(mood);
                input.Wait(8);
            }
            view.Destroy();
            Assert.All([place.FlowerBed, place.Lawn], picture => Assert.Equal(Canvas.DesignSize.X, picture.Size.X));
        }
        Assert.Empty(warnings);
    }

    /// <summary>These parts are only drawn in a wide window.</summary>
    [Fact]
    public void Drawings_of_tables_contain_all_parts()
    {
        List<string> warnings = [];
        using var logSubscription = Log.Capture(warnings.Add, LogLevel.Warning);
        foreach (var theme in SpecialWeekType.All.Select(feast => feast.Theme).Append(TableTheme.Everyday))
            foreach (var part in new[] { "table", "edge", "on-table" }) Picture.Find($"{theme.PictureName}#{part}");
        Assert.Empty(warnings);
    }

    /// <summary>The game itself reads its files by a path that no other program can open.</summary>
    [Fact]
    public void Missing_picture_is_logged_with_its_folder()
    {
        List<string> errors = [];
        using var logSubscription = Log.Capture(errors.Add, LogLevel.Error);
        Picture.Find("missing");
        Assert.Contains(Path.Combine(AppContext.BaseDirectory, "assets"), Assert.Single(errors));
    }
}
