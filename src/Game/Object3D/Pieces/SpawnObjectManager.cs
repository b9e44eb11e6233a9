using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Puts the pieces of a game into space.</summary>
public abstract class SpawnObjectManager
{
    /// <summary>Takes up a layout and tells how many triples it has room for; 0 for a way that takes any number.</summary>
    public virtual int InitMapWithMetaData(IReadOnlyDictionary<string, string> metaData) => 0;

    /// <summary>Brings the pieces into play, one after the other.</summary>
    public abstract IEnumerator<Wait> ISpawnObjects(IReadOnlyList<DragableObject> dragableObjects);
}
