using Trillium.Ads;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Plays the whole game at random: taps controls and tiles, and presses the back key.</summary>
sealed class RandomTapper
{
    const float MaxWaitSeconds = 10;

    readonly Random random;
    readonly Game game;
    readonly InputSimulator input;
    readonly List<string> tappedNames = [];

    public RandomTapper(FreshGame fresh, int seed)
    {
        (random, game, input) = (new(seed), fresh.Game, fresh.Input);
        game.Get<LocalAdNetwork>().SimulatedViewer = () => true;
        game.Persistent.Add(new GameManager());
        GameData.SetLevel(15);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        input.Wait();
    }

    public void Play(int tapCount)
    {
        for (var i = 0; i < tapCount; i++)
        {
            Control[] clickable = [];
            Assert.True(input.WaitUntil(() => (clickable = GetClickableControls()).Length > 0 || FindTile() is not null, MaxWaitSeconds),
                $"nothing can be tapped after {string.Join(", ", tappedNames.TakeLast(5))}");
            if (random.Next(40) == 0) input.Press(Key.Back);
            else if (FindTile() is { } tile && random.Next(10) > 0) input.Tap(tile);
            else if (clickable.Length > 0)
            {
                var control = clickable[random.Next(clickable.Length)];
                tappedNames.Add(control.Name);
                input.Tap(control);
            }
            input.Wait(random.NextSingle() * random.NextSingle());
            Assert.True(GameData.GetGem() >= 0);
        }
    }

    Control[] GetClickableControls() => [.. game.Root.FindAll<Control>()
        .Where(control => control.IsActive && control.IsClickable && game.Pointers.HitTest(control.CanvasArea.Center) == control)];

    TileBehavior? FindTile() =>
        GameController.I.Level is { IsBusy: false, SubmitIsAllowed: true } level && !StateManager.I.IsPopUpShowing
            ? level.FreeTiles.FirstOrDefault()
            : null;
}
