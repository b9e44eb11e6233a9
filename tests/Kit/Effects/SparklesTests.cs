using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class SparklesTests
{
    [Fact]
    public void Popup_covers_the_sparkles_of_the_screen_below_but_not_its_own()
    {
        var game = new Game();
        var screens = game.Persistent.Add(new StateManager());
        var counter = game.Root.Add(new Canvas { Layer = Layers.BoardControls }).Add(new Box());
        var popUp = screens.Open(new EmptyPopUp());
        Sparkles.EmitFew(counter);
        Assert.Empty(Overlay.I.FindAll<Particles>());

        Sparkles.EmitFew(popUp.Add(new Box()));
        Assert.Single(Overlay.I.FindAll<Particles>());
    }

    sealed class EmptyPopUp : PopUp;
}
