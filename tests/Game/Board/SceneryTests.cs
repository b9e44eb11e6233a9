using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class SceneryTests : IDisposable
{
    readonly string folder = Content.Folder;

    // Each fault is logged once per path. A different path logs it here even if another test has loaded the folder.
    public SceneryTests() => Content.Folder = Path.Combine(folder, ".");

    public void Dispose() => Content.Folder = folder;

    /// <summary>A layer, look or light missing from a drawing would be shown as a pink cross.</summary>
    [Fact]
    public void Drawings_contain_all_parts_of_every_place()
    {
        List<string> warnings = [];
        using var logSubscription = Log.Capture(warnings.Add, LogLevel.Warning);
        var game = new Game();
        var input = new InputSimulator(game);
        var canvas = game.Root.Add(new Canvas());
        var stages = Enumerable.Range(0, 2 * Scenery.LevelPlaces.Count);
        IEnumerable<Place> places = [Places.I.Home, .. stages.Select(stage => Places.I.FindForLevel(stage * Places.LevelsPerPlace + 1))];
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
}
