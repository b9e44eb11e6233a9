namespace Trillium.Object3D;

/// <summary>What makes a piece harder to take. Saved games and settings know each by its name or number.</summary>
public enum ExtraObjectType
{
    /// <summary>A bar that ties two pieces together.</summary>
    LinkedObject = 0,
    /// <summary>A cover that hides a piece until it is taken.</summary>
    HiddenObject = 1,
}
