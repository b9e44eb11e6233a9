namespace Trillium.Engine;

public enum StateTransitionType
{
    /// <summary>Looked at in each frame.</summary>
    Independent,
    /// <summary>Looked at once, when the state has done all it does.</summary>
    OnFinish,
}
