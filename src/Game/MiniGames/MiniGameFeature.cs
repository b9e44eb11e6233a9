using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>Now and then a butterfly sits at home. Who follows it comes to a small game.</summary>
public sealed class MiniGameFeature : Feature
{
    public MiniGameFeature() => StateMiniGame.Paid.GiveBack();

    public override HomeDoor Door => new(() => new Butterfly(), "Follow Me", Open)
    {
        IsShown = () => MiniGameOffer.Current is not null,
    };

    static void Open()
    {
        if (MiniGameOffer.Current is { } game) StateManager.I.Open(new StateMiniGame(game, MiniGameOffer.Prize));
    }
}
