using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>Now and then a butterfly sits at home. Who follows it comes to a small game.</summary>
public sealed class MiniGameFeature : Feature
{
    /// <summary>Once all who count coins listen.</summary>
    public MiniGameFeature() => Game.Current.Scope.After(0, StateMiniGame.GiveBack);

    public override HomeDoor Door => new(() => new Butterfly(), "Follow me", Open)
    {
        IsShown = () => MiniGameOffer.Current is not null,
    };

    static void Open()
    {
        if (MiniGameOffer.Current is { } game) StateManager.I.Open(new StateMiniGame(game, MiniGameOffer.Prize));
    }
}
