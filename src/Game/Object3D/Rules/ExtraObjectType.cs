namespace Trillium.Object3D;

/// <summary>Obstacles on pieces. Saved games and settings contain their names and numbers.</summary>
public enum ExtraObjectType
{
    /// <summary>A bar that ties two pieces together.</summary>
    LinkedObject = 0,
    /// <summary>A cover that hides a piece until it is taken.</summary>
    HiddenObject = 1,
}
