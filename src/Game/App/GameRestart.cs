using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Builds the whole game anew behind the petals, after a wipe and when an account's values have come in the place of the player's.
/// So no room has to listen for that, and none keeps a number of before.</summary>
/// <param name="build">Builds the game that goes on; it begins with a <see cref="Reopening"/>.</param>
public sealed class Renewal(Func<Game> build)
{
    bool isUnderWay;

    /// <summary>In a game that was not put together to be renewed, as in most tests, the stored values alone change.</summary>
    internal static void Begin()
    {
        if (Game.Current.Find<Renewal>() is { isUnderWay: false } renewal) renewal.Cover(Game.Current);
    }

    void Cover(Game game)
    {
        isUnderWay = true;
        Storage.I.Close();
        StateManager.I.EnableShield();
        game.Lasting.Add(new PetalTransition { Layer = Layers.Transition }).Play(() => game.GiveWay(build));
    }
}
