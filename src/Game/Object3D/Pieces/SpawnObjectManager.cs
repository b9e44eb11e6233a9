using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Places the pieces of a game on the table.</summary>
public abstract class SpawnObjectManager
{
    /// <summary>Places the pieces one after the other.</summary>
    public abstract IEnumerator<Wait> ISpawnObjects(IReadOnlyList<DragableObject> dragableObjects);
}
