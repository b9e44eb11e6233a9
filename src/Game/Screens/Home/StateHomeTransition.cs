using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Petals close over the way between home and a level.</summary>
public sealed class StateHomeTransition : PetalTransition, IScreenTransition
{
    public StateHomeTransition() => Layer = Layers.Transition;
}
