namespace Trillium.Engine;

public enum StateTransitionType
{
    /// <summary>Evaluated in each frame.</summary>
    Independent,
    /// <summary>Evaluated once, when the state's steps are done.</summary>
    OnFinish,
}
