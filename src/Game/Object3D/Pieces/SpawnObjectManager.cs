using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Base class for placing the pieces of a game on the table, in a heap or in a layout.</summary>
public abstract class SpawnObjectManager
{
    /// <summary>Places the pieces over several frames.</summary>
    public abstract IEnumerator<Wait> ISpawnObjects(IReadOnlyList<DragableObject> pieces);
}
