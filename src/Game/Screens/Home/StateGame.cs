using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The state while a level is played. Invisible, because the board draws itself.</summary>
public sealed class StateGame : GameState
{
    public override void OnEnter(bool isAnimated) => Visible = false;

    public override void OnKeyBack() => Gameplay.I.ShowPausePanel();
}
