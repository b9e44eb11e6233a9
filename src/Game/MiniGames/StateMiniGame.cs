using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Shop;
using Trillium.Tracking;

namespace Trillium.MiniGames;

/// <summary>Popup that hosts a mini game: shows it in a frame, with controls below.</summary>
public sealed class StateMiniGame : PopUp, IMiniGame
{
    const int MaxContinues = 2;
    const float SwitchTime = 0.2f, ControlsY = 1012;

    /// <summary>Coins paid to continue the current game. They are refunded if the program ends during the game.</summary>
    public static readonly ContinueRefund PaidCoins = new("paidInMiniGame");

    readonly MiniGamePath info;
    readonly int prize;
    readonly MiniGame game;
    readonly Panel frame;
    readonly Box controls;
    readonly CloseButton closeButton;
    MiniGamePanel currentPanel;
    int continueCount;
    /// <summary>Whether the player has won, and got the prize.</summary>
    bool hasWon;
    /// <summary>Whether the game has ended while it was paused, so that its result still has to be shown.</summary>
    bool hasEndedInPause;

    public StateMiniGame(MiniGamePath info, int prize)
    {
        (this.info, this.prize) = (info, prize);
        game = info.Load();
        game.Delegate = this;
        game.Level = MiniGameManager.GetLevelOfMiniGame(info.GameId);
        currentPanel = new MiniGameStartPanel(info, prize, Play, Skip) { Back = Close };
        Children =
        [
            Panel = frame = new Panel(currentPanel.Title, currentPanel.Colors)
            {
                Y = 998, Size = new(960, 1440),
                Children =
                [
                    new Box("picture") { Y = 625, Size = new(820, 730), Children = [game, new Skin("mini/frame")] },
                    controls = new("foot") { Anchor = Anchor.Fill, Children = [currentPanel] },
                ],
            },
            closeButton = new() { Position = new(421, 306), OnClick = OnKeyBack },
        ];
        currentPanel.Y = ControlsY;
        frame.Ribbon.ReserveRightEnd();
    }

    /// <summary>Price in coins of continuing a lost game. Even continuing twice costs less than the prize of the game.</summary>
    int Price => Math.Min(FirebaseRemoteConfigMgr.ContinuePrice, prize * 2 / 5);

    public override void OnEnter(bool isAnimated)
    {
        Track("Minigame_Show");
        base.OnEnter(isAnimated);
    }

    public override void OnKeyBack() => currentPanel.Back();

    public void RecordWin()
    {
        if (hasWon) return;
        hasWon = true;
        ScheduleNextGame();
        Reward.Coins(prize).Grant(info.GameName);
        Track("Minigame_Result", ("result", "win"));
    }

    public void EndGame(bool isWon)
    {
        PaidCoins.Clear();
        if (isWon) RecordWin();
        if (game.IsPaused) hasEndedInPause = true;
        else ShowResult();
    }

    public void PauseGame()
    {
        game.PauseGame();
        ShowPanel(new MiniGamePausePanel(isUndecided: !hasWon, Resume, Restart, GoHome) { Back = Resume });
    }

    public void SetActiveLoading(bool isActive)
    {
        if (isActive) RestorePanel.I.Show("Loading...");
        else RestorePanel.I.InstantHide();
    }

    void Play()
    {
        Track("Minigame_Play");
        ShowGameControls();
        game.Load();
    }

    /// <summary>Declines the game: the next one is offered some levels later.</summary>
    void Skip()
    {
        Track("Minigame_Skip");
        MiniGameOffer.OnPlayedOrSkipped();
        Close();
    }

    /// <summary>Shows the controls of the game instead of a menu.</summary>
    void ShowGameControls()
    {
        var gameControls = game.CreateControls();
        gameControls.Pivot = new(0.5f, 0);
        ShowPanel(new MiniGamePanel(info.GameName, Look.Sky) { Back = PauseGame, HasCloseButton = true, Children = [gameControls] });
    }

    void Resume()
    {
        ShowGameControls();
        game.ResumeGame();
        if (hasEndedInPause) ShowResult();
        hasEndedInPause = false;
    }

    void Restart()
    {
        if (hasWon)
        {
            ShowResult();
            return;
        }
        (continueCount, hasEndedInPause) = (0, false);
        PaidCoins.Clear();
        ShowGameControls();
        game.RestartGame();
    }

    void WatchToContinue() => RewardedVideo.Watch("MiniGameContinue", wasWatched =>
    {
        if (!wasWatched) return;
        Sounds.I.Play("Game Bonus_2_Points");
        Continue();
    });

    void PayToContinue()
    {
        if (!Stock.Coins.TryTake(Price, "continue"))
        {
            StateManager.I.LoadPopup(StateShop.Id);
            return;
        }
        PaidCoins.Add(Price);
        Continue();
    }

    void Continue()
    {
        continueCount++;
        ShowGameControls();
        game.ReviveGame();
    }

    void GiveUp()
    {
        Track("Minigame_Result", ("result", "lose"));
        game.GiveUp();
        ShowPanel(new MiniGameLosePanel(game, prize, Restart, Close) { Back = Close });
    }

    void ShowResult()
    {
        if (hasWon) ShowPanel(new MiniGameWinPanel(game, prize, Claim, ClaimTwice) { Back = Claim });
        else if (continueCount < MaxContinues)
            ShowPanel(new MiniGameAskForContinuePanel(game, Price, WatchToContinue, PayToContinue, GiveUp) { Back = () => { } });
        else GiveUp();
    }

    void Claim() => ShowPrizeAndClose(prize);

    void ClaimTwice() => RewardedVideo.Watch("MiniGameClaimX2", wasWatched =>
    {
        if (!wasWatched) return;
        Reward.Coins(prize).Grant(info.GameName);
        Run(ShowDoubledPrize());
    });

    IEnumerator<Wait> ShowDoubledPrize()
    {
        using var shield = StateManager.I.EnableShield();
        yield return ((MiniGameWinPanel)currentPanel).ShowDoubled(prize * 2);
        ShowPrizeAndClose(prize * 2);
    }

    void ShowPrizeAndClose(int coins)
    {
        Close();
        Rewards.Show(Reward.Coins(coins));
    }

    void GoHome()
    {
        if (hasWon)
        {
            ShowResult();
            return;
        }
        ScheduleNextGame();
        Close();
    }

    /// <summary>Makes the next game harder, and offers it some levels later.</summary>
    void ScheduleNextGame()
    {
        PaidCoins.Clear();
        MiniGameManager.SetLevelOfMiniGame(info.GameId, game.Level + 1);
        MiniGameOffer.OnPlayedOrSkipped();
    }

    void ShowPanel(MiniGamePanel newPanel)
    {
        currentPanel = newPanel;
        currentPanel.Y = ControlsY;
        frame.Ribbon.Change(currentPanel.Title, currentPanel.Colors);
        frame.Ribbon.ReserveRightEnd(currentPanel.HasCloseButton);
        closeButton.Active = currentPanel.HasCloseButton;
        controls.DestroyChildren();
        controls.Add(currentPanel).Alpha = 0;
        currentPanel.FadeTo(1, SwitchTime);
    }

    void Track(string name, params (string, object?)[] values) => TrackingManager.I.TrackEvent(name, [("product_name", info.GameName), .. values]);
}
