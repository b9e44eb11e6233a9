using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Shop;
using Trillium.Tracking;

namespace Trillium.MiniGames;

/// <summary>Hosts a mini game: shows it in a frame, with controls below. Knows nothing about the game but that it can be won and lost.</summary>
public sealed class StateMiniGame : PopUp, IMiniGame
{
    const int MaxContinues = 2;
    const float SwitchTime = 0.2f, ControlsY = 1012;

    /// <summary>Coins paid to continue the current game. They are refunded at the next start if the player closes the window during the
    /// game.</summary>
    public static readonly ContinueRefund Paid = new("paidInMiniGame");

    readonly MiniGamePath path;
    readonly int prize;
    readonly MiniGame game;
    readonly Panel frame;
    readonly Box controls;
    readonly CloseButton closeButton;
    MiniGamePanel panel;
    int continues;
    /// <summary>Result of a game that ended during a pause. It is shown when the player resumes.</summary>
    bool? pendingResult;
    bool isVisitCounted;

    public StateMiniGame(MiniGamePath path, int prize)
    {
        (this.path, this.prize) = (path, prize);
        game = path.Load();
        game.Delegate = this;
        game.Level = MiniGameManager.GetLevelOfMiniGame(path.GameId);
        panel = new MiniGameStartPanel(path, prize, Play, Skip) { Back = Close };
        Children =
        [
            Panel = frame = new Panel(panel.Title, panel.Family)
            {
                Y = 998, Size = new(960, 1440),
                Children =
                [
                    new Box("picture") { Y = 625, Size = new(820, 730), Children = [game, new Skin("mini/frame")] },
                    controls = new("foot") { Anchor = Anchor.Fill, Children = [panel] },
                ],
            },
            closeButton = new() { Position = new(421, 306), OnClick = OnKeyBack },
        ];
        panel.Y = ControlsY;
        frame.Ribbon.ReserveRightEnd();
    }

    /// <summary>Price of continuing a lost game. Two of them still cost less than the prize.</summary>
    int Price => Math.Min(FirebaseRemoteConfigMgr.CoinToContinue, prize * 2 / 5);

    public override void OnEnter(bool isAnimated)
    {
        Track("Minigame_Show");
        base.OnEnter(isAnimated);
    }

    public override void OnKeyBack() => panel.Back();

    public void EndGame(bool isComplete)
    {
        Paid.Clear();
        if (game.IsPaused) pendingResult = isComplete;
        else if (isComplete) Win();
        else if (continues < MaxContinues)
            Show(new MiniGameAskForContinuePanel(game, Price, WatchToContinue, PayToContinue, GiveUp) { Back = GiveUp });
        else ShowLoss();
    }

    public void PauseGame()
    {
        game.PauseGame();
        Show(new MiniGamePausePanel(Resume, Restart, GoHome) { Back = Resume });
    }

    public void SetActiveLoading(bool isActive)
    {
        if (isActive) RestorePanel.I.Show("Loading...");
        else RestorePanel.I.InstantHide();
    }

    void Play()
    {
        Track("Minigame_Play");
        ShowGame();
        game.Load();
    }

    /// <summary>Declines the offer: the next one comes some levels later. Closing the window instead keeps the offer.</summary>
    void Skip()
    {
        Track("Minigame_Skip");
        MiniGameOffer.OnPlayed();
        Close();
    }

    /// <summary>Shows the game's own controls.</summary>
    void ShowGame()
    {
        var gameControls = game.CreateControls();
        gameControls.Pivot = new(0.5f, 0);
        Show(new MiniGamePanel(path.GameName, Look.Sky) { Back = PauseGame, HasCloseButton = true, Children = [gameControls] });
    }

    void Resume()
    {
        ShowGame();
        game.ResumeGame();
        if (pendingResult is { } isComplete) EndGame(isComplete);
        pendingResult = null;
    }

    void Restart()
    {
        if (TryPayPrize()) return;
        (continues, pendingResult) = (0, null);
        Paid.Clear();
        ShowGame();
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
        Paid.Add(Price);
        Continue();
    }

    void Continue()
    {
        continues++;
        ShowGame();
        game.ReviveGame();
    }

    void GiveUp()
    {
        Track("Minigame_Result", ("result", "lose"));
        game.GiveUp();
        ShowLoss();
    }

    void ShowLoss() => Show(new MiniGameLosePanel(game, prize, Restart, GoHome) { Back = GoHome });

    /// <summary>Pays the prize at once. The panel then shows it and can double it.</summary>
    void Win()
    {
        CountVisit();
        Reward.Coins(prize).Grant(path.GameName);
        Track("Minigame_Result", ("result", "win"));
        Show(new MiniGameWinPanel(game, prize, Claim, ClaimTwice) { Back = Claim });
    }

    void Claim() => ShowPrizeAndClose(prize);

    void ClaimTwice() => RewardedVideo.Watch("MiniGameClaimX2", wasWatched =>
    {
        if (!wasWatched) return;
        Reward.Coins(prize).Grant(path.GameName);
        Run(ShowDoubledPrize());
    });

    IEnumerator<Wait> ShowDoubledPrize()
    {
        using var shield = StateManager.I.EnableShield();
        yield return ((MiniGameWinPanel)panel).ShowDoubled(prize * 2);
        ShowPrizeAndClose(prize * 2);
    }

    void ShowPrizeAndClose(int coins)
    {
        Close();
        Rewards.Show(Reward.Coins(coins));
    }

    /// <summary>Pays the prize if the player has already won but leaves or restarts the game from the pause menu. Returns whether it did.</summary>
    bool TryPayPrize()
    {
        if (pendingResult != true && !game.IsWon) return false;
        pendingResult = null;
        Win();
        return true;
    }

    void GoHome()
    {
        if (TryPayPrize()) return;
        CountVisit();
        Close();
    }

    /// <summary>Counts this visit, whatever its result: the next game is harder, and is offered later.</summary>
    void CountVisit()
    {
        if (isVisitCounted) return;
        isVisitCounted = true;
        Paid.Clear();
        MiniGameManager.SetLevelOfMiniGame(path.GameId, game.Level + 1);
        MiniGameOffer.OnPlayed();
    }

    void Show(MiniGamePanel next)
    {
        panel = next;
        panel.Y = ControlsY;
        frame.Ribbon.Change(panel.Title, panel.Family);
        frame.Ribbon.ReserveRightEnd(panel.HasCloseButton);
        closeButton.Active = panel.HasCloseButton;
        controls.DestroyChildren();
        controls.Add(panel).Alpha = 0;
        panel.FadeTo(1, SwitchTime);
    }

    void Track(string name, params (string, object?)[] values) => TrackingManager.I.TrackEvent(name, [("product_name", path.GameName), .. values]);
}
