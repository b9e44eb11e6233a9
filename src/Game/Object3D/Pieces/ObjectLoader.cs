using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>The kinds of pieces in the order in which the games on the table go through them, and what can hang on pieces.</summary>
public sealed class ObjectLoader
{
    /// <summary>Frames from one kind that is looked up ahead to the next.</summary>
    const int Rest = 10;

    readonly List<SmartLoadingObject> prefabs = [], tempPrefabs = [];
    List<int> needToPreload = [];

    public static ObjectLoader I => Game.Current.Get(() => new ObjectLoader());

    public IReadOnlyList<SmartLoadingObject> GetPrefabs() => prefabs;

    /// <summary>Those that come first in the coming game.</summary>
    public IReadOnlyList<SmartLoadingObject> GetTempPrefabs() => tempPrefabs;

    /// <summary>Forgets all kinds, for other games have others.</summary>
    public void InitPrefab()
    {
        prefabs.Clear();
        tempPrefabs.Clear();
    }

    /// <summary>Adds the first kinds of a pack.</summary>
    public void UpdatePrefabs(string packName, int count) =>
        prefabs.AddRange(Enumerable.Range(0, count).Select(i => new SmartLoadingObject(packName, i)));

    /// <summary>Adds all kinds of a feast.</summary>
    public void UpdatePrefabs(SpecialPack pack) => prefabs.AddRange(pack.ObjectList.Select(picture => new SmartLoadingObject(picture)));

    /// <summary>The first kinds of a pack come first in the coming game; those that did so before join the others.</summary>
    public void UpDateTempPrefabs(string packName, int count)
    {
        prefabs.AddRange(tempPrefabs);
        tempPrefabs.Clear();
        for (var i = 0; i < count; i++) AddTempPrefabs(packName, i);
    }

    public void AddTempPrefabs(string packName, int objectIndex) => tempPrefabs.Add(new(packName, objectIndex));

    public void RemoveLastTempPrefabs(int count)
    {
        var removed = Math.Min(count, tempPrefabs.Count);
        tempPrefabs.RemoveRange(tempPrefabs.Count - removed, removed);
    }

    /// <summary>A new piece of the kind with this number in a game; none where its pack has no such kind.</summary>
    /// <param name="startIndex">The first kind of that game.</param>
    public DragableObject? SpawnRestore(int index, int startIndex)
    {
        var kind = index < tempPrefabs.Count ? tempPrefabs[index] : prefabs[(index + startIndex - tempPrefabs.Count) % prefabs.Count];
        return kind.GetGameObject() is { } picture ? new(picture) : null;
    }

    /// <summary>Looks up the kinds of a coming game ahead, one after the other, for that takes its time.</summary>
    public void PreloadObject(int index, int count)
    {
        if (count <= 0 || prefabs.Count == 0) return;
        var former = needToPreload;
        needToPreload =
        [
            .. Enumerable.Range(index, count).Select(i => i % prefabs.Count).Distinct().Where(i => !former.Contains(i) && prefabs[i].NeedToPreload),
            .. former,
        ];
        if (former.Count == 0) Game.Current.Scope.Run(IPreloadObject());
    }

    public static BaseExtraObject LoadExtraObject(ExtraObjectType type) =>
        type == ExtraObjectType.LinkedObject ? new LinkedObject() : new HiddenObject();

    IEnumerator<Wait> IPreloadObject()
    {
        while (needToPreload.Count > 0)
        {
            var next = needToPreload[0];
            needToPreload.RemoveAt(0);
            if (next >= prefabs.Count || !prefabs[next].NeedToPreload) continue;
            prefabs[next].GetGameObject();
            for (var i = 0; i < Rest; i++) yield return Wait.Frame;
        }
    }
}
