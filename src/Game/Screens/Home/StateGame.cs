using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Current while a level is played. The board draws itself; here is nothing to be seen.</summary>
public sealed class StateGame : GameState
{
    public override void OnEnter(bool isAnimated) => Visible = false;

    public override void OnKeyBack() => Gameplay.I.ShowPausePanel();
}
