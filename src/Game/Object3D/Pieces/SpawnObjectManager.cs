using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Puts the pieces of a game into space.</summary>
public abstract class SpawnObjectManager
{
    /// <summary>Brings the pieces into play, one after the other.</summary>
    public abstract IEnumerator<Wait> ISpawnObjects(IReadOnlyList<DragableObject> dragableObjects);
}
