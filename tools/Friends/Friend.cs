using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;

namespace Trillium.Tools;

/// <summary>A simulated player who uses the game with taps and key presses.</summary>
sealed class Friend : IDisposable
{
    const int Level = 34;

    readonly FreshGame fresh = new();
    readonly Window window;
    readonly FilmStrip filmStrip;

    public Friend(string name, CloudHost host, Window window, FilmStrip filmStrip)
    {
        (Name, this.window, this.filmStrip) = (name, window, filmStrip);
        fresh.Game.Register<ICloud>(new LocalCloud(host, new()));
        GameData.SetLevel(Level - 1);
        Stock.Coins.Set(1500);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        StateHome.I.VisitScope.Cancel();
        AutoLogin.Start();
        Wait(3);
    }

    public string Name { get; }

    public void Dispose() => fresh.Dispose();

    public void Wait(float seconds) => fresh.Input.Wait(seconds);

    /// <summary>Presses the topmost control with one of these names or button texts, which are separated by "|", and waits.</summary>
    /// <param name="row">Text in the same row of a list; null for any control.</param>
    public void Press(string names, float seconds = 0.1f, string? row = null)
    {
        Control? match = null;
        fresh.Game.Post(() => match = fresh.Game.Root.FindAll<Control>().LastOrDefault(control =>
            names.Split('|').Contains(control is PushButton button ? button.Text : control.Name, StringComparer.OrdinalIgnoreCase)
            && control.FindParent<Canvas>() is { IsInteractive: true }
            && (row is null || control.Parent!.FindAll<Label>().Any(label => label.Text == row))));
        Wait(0);
        fresh.Input.Tap(match ?? throw new InvalidOperationException($"{Name} sees no \"{names}\""));
        if (seconds > 0) Wait(seconds);
    }

    public void TypeText(string text) => fresh.Input.Type(text);

    /// <summary>Presses the Enter key and waits.</summary>
    public void PressEnter(float seconds)
    {
        fresh.Input.Press(Key.Enter);
        Wait(seconds);
    }

    /// <summary>Draws this player's game in the window, and adds a screenshot to the film strip.</summary>
    public void AddToStrip()
    {
        var loop = new WindowLoop(fresh.Game, window);
        do loop.Step(0);
        while (!window.IsArtReady);
        window.TakeScreenshot(filmStrip);
        loop.Step(0);
    }
}
