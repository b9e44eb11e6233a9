namespace Trillium.Object3D;

/// <summary>So many percent of a level's pieces are of that kind.</summary>
public readonly record struct ExtraObjectShare(ExtraObjectType Kind, float Percent);
