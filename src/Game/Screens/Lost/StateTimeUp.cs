using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Shop;

namespace Trillium.Screens;

/// <summary>Popup that offers to continue a lost level for coins or a video. A player who gives up is first shown what they will lose.</summary>
public sealed class StateTimeUp : PopUp
{
    public const string Id = "TimeUp";

    readonly CoinCounter coinCounter;
    readonly Box messageBox;
    readonly PanelAnimal animal;
    readonly PushButton payButton;
    readonly FreeCoinsButton freeCoinsButton;
    readonly PiggyBankOffer piggyBankOffer;
    Queue<Box> warnings = [];

    public StateTimeUp() => Children =
    [
        Panel = new Panel("SECOND CHANCE", Look.Berry)
        {
            Y = 971, Size = new(900, 1106),
            Hero = animal = new(Gameplay.I.Mode.Place, 1.2f),
            Children =
            [
                messageBox = new() { Y = 482, Size = new(740, 420) },
                new Row
                {
                    Y = 887, Gap = 18, IsVertical = true,
                    Children =
                    [
                        new FreeChanceButton { OnClick = ContinueForVideo },
                        new Row
                        {
                            Gap = 28,
                            Children =
                            [
                                payButton = new("", Look.Leaf) { Size = new(340, 125), Icon = "kit/coin", OnClick = ContinueForCoins },
                                new PushButton("GIVE UP", Look.Petal) { Size = new(340, 125), OnClick = GiveUp },
                            ],
                        },
                    ],
                },
            ],
        },
        piggyBankOffer = new() { Y = 1674 },
        freeCoinsButton = new(coinCounter = new() { Position = new(-365, 78) }) { Y = 1674 },
        coinCounter,
        new ShowBoardButton { Position = new(457, 84) },
    ];

    public override void OnEnter(bool isAnimated)
    {
        SecondChance.CountLoss();
        payButton.Text = NumberLabel.GroupThousands(SecondChance.PriceContinue);
        freeCoinsButton.Active = RewardedVideo.IsSupported && !SecondChance.IsVideoOffered && !piggyBankOffer.Active;
        warnings = new([.. CollectedItemsWarning.Find(), .. Features.I.GiveUpCosts]);
        ShowMessage(Gameplay.I.Mode.BuildSecondChance());
        base.OnEnter(isAnimated);
        animal.React(AnimalMood.Lost);
    }

    /// <summary>Ignores the back key, so that nobody gives up a level by accident.</summary>
    public override void OnKeyBack() { }

    void ShowMessage(Box content)
    {
        messageBox.DestroyChildren();
        content.Anchor = Anchor.Center;
        messageBox.Add(content).Appear();
    }

    void ContinueForCoins()
    {
        if (!SecondChance.TryPay())
        {
            StateManager.I.LoadPopup(StateShop.Id);
            return;
        }
        Run(ShowPayment());
    }

    IEnumerator<Wait> ShowPayment()
    {
        yield return Wait.For(coinCounter.CountDown());
        Continue();
    }

    void ContinueForVideo() => RewardedVideo.Watch("MoreTime", wasWatched =>
    {
        GameEventLog.LogOnWatchVideoToPlayOn(wasWatched);
        if (!wasWatched) return;
        SecondChance.CountVideo();
        Continue();
    });

    void Continue()
    {
        Close();
        Gameplay.I.OnRevive();
        Sounds.I.Play("Update Cut");
    }

    void GiveUp()
    {
        if (warnings.TryDequeue(out var warning))
        {
            Sounds.I.Play("GameOver");
            ShowMessage(warning);
            // The second half of a double click would give up before the player can read the warning.
            StateManager.I.BlockInputBriefly();
            return;
        }
        Close();
        LevelFlow.I.GiveUp();
    }
}
