using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.MiniGames;

/// <summary>Offers a mini game from time to time: a butterfly on the home screen opens it.</summary>
public sealed class MiniGameFeature : Feature
{
    public MiniGameFeature()
    {
        StateMiniGame.PaidCoins.Refund();
        // Read the setting now, so that the log contains its mistakes from the start.
        FirebaseRemoteConfigMgr.OnFetchedData += () => _ = MiniGameOffer.Prize;
    }

    public override HomeButton Button => new(() => new Butterfly(), "Find Me", Open)
    {
        IsShown = () => MiniGameOffer.Current is not null,
        Title = () => MiniGameOffer.Current?.GameName ?? "",
    };

    static void Open()
    {
        if (MiniGameOffer.Current is { } game) StateManager.I.Open(new StateMiniGame(game, MiniGameOffer.Prize));
    }
}
