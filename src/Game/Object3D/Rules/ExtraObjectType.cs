namespace Trillium.Object3D;

/// <summary>Obstacles on pieces. The settings refer to them by name or number.</summary>
public enum ExtraObjectType
{
    /// <summary>A clasp that ties two pieces together.</summary>
    LinkedObject = 0,
    /// <summary>A cover that hides a piece until it reaches the holder.</summary>
    HiddenObject = 1,
}
