namespace Trillium.Object3D;

/// <summary>Percentage of a level's pieces that have this obstacle.</summary>
public readonly record struct ExtraObjectShare(ExtraObjectType Kind, float Percent);
