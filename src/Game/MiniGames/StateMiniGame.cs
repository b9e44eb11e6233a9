using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Shop;
using Trillium.Tracking;

namespace Trillium.MiniGames;

/// <summary>The frame of all small games: a picture in which one is played, and below it what the player can do. Of the game it knows only that
/// it can be won and lost.</summary>
public sealed class StateMiniGame : PopUp, IMiniGame
{
    const int MostContinues = 2;
    const float SwitchTime = 0.2f, FootY = 1012;

    public static readonly PaidChance Paid = new("paidInMiniGame");

    readonly MiniGamePath path;
    readonly int prize;
    readonly MiniGame game;
    readonly Panel frame;
    readonly Box foot;
    readonly CloseButton cross;
    MiniGamePanel panel;
    int continues;
    /// <summary>How the game ended while the player was away; it is told when they are back.</summary>
    bool? ended;
    bool isBooked;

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
                    foot = new("foot") { Anchor = Anchor.Fill, Children = [panel] },
                ],
            },
            cross = new() { Position = new(421, 306), OnClick = OnKeyBack },
        ];
        panel.Y = FootY;
        frame.Ribbon.MakeRoomForKey();
    }

    /// <summary>What going on with a lost game costs: twice of it is still less than the prize.</summary>
    int Price => Math.Min(FirebaseRemoteConfigMgr.CoinToContinue, prize * 2 / 5);

    public override void OnEnter(bool isAnimated)
    {
        Track("Minigame_Show");
        base.OnEnter(isAnimated);
    }

    public override void OnKeyBack() => panel.Back();

    public void EndGame(bool isComplete)
    {
        Paid.Forget();
        if (game.IsPaused) ended = isComplete;
        else if (isComplete) Win();
        else if (continues < MostContinues)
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

    /// <summary>Not this time: the next invitation comes some levels later. Whoever just closes the window is still invited.</summary>
    void Skip()
    {
        Track("Minigame_Skip");
        MiniGameOffer.OnPlayed();
        Close();
    }

    /// <summary>It can be played: what stands below belongs to the game.</summary>
    void ShowGame()
    {
        var foot = game.BuildFoot();
        foot.Pivot = new(0.5f, 0);
        Show(new MiniGamePanel(path.GameName, Look.Sky) { Back = PauseGame, HasCross = true, Children = [foot] });
    }

    void Resume()
    {
        ShowGame();
        game.ResumeGame();
        if (ended is { } isComplete) EndGame(isComplete);
        ended = null;
    }

    void Restart()
    {
        if (TakePrize()) return;
        (continues, ended) = (0, null);
        Paid.Forget();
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

    /// <summary>The prize is paid at once; what follows shows it, or brings as much again.</summary>
    void Win()
    {
        Book();
        Reward.Coins(prize).Grant(path.GameName);
        Track("Minigame_Result", ("result", "win"));
        Show(new MiniGameWinPanel(game, prize, Claim, ClaimTwice) { Back = Claim });
    }

    void Claim() => ShowPrizeAndClose(prize);

    void ClaimTwice() => RewardedVideo.Watch("MiniGameClaimX2", wasWatched =>
    {
        if (!wasWatched) return;
        Reward.Coins(prize).Grant(path.GameName);
        Run(ShowTwice());
    });

    IEnumerator<Wait> ShowTwice()
    {
        using var shield = StateManager.I.EnableShield();
        yield return ((MiniGameWinPanel)panel).Raise(prize * 2);
        ShowPrizeAndClose(prize * 2);
    }

    void ShowPrizeAndClose(int coins)
    {
        Close();
        Rewards.Show(Reward.Coins(coins));
    }

    /// <summary>Whoever has won does not leave the game out of a pause without the prize.</summary>
    bool TakePrize()
    {
        if (ended != true && !game.IsWon) return false;
        ended = null;
        Win();
        return true;
    }

    void GoHome()
    {
        if (TakePrize()) return;
        Book();
        Close();
    }

    /// <summary>This visit counts, however it ended: the next one is harder, and comes later.</summary>
    void Book()
    {
        if (isBooked) return;
        isBooked = true;
        Paid.Forget();
        MiniGameManager.SetLevelOfMiniGame(path.GameId, game.Level + 1);
        MiniGameOffer.OnPlayed();
    }

    void Show(MiniGamePanel next)
    {
        panel = next;
        panel.Y = FootY;
        frame.Ribbon.Change(panel.Title, panel.Family);
        frame.Ribbon.MakeRoomForKey(panel.HasCross);
        cross.Active = panel.HasCross;
        foot.DestroyChildren();
        foot.Add(panel).Alpha = 0;
        panel.FadeTo(1, SwitchTime);
    }

    void Track(string name, params (string, object?)[] values) =>
        TrackingManager.I.TrackEvent(name, [("product_name", path.GameName), .. values]);
}
