using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>The table with its pieces in their notable moments.</summary>
static class ObjectPictures
{
    public static void Register(Gallery gallery)
    {
        gallery.Add("table-heap", () => Lay(new() { Triples = 36 }));
        gallery.Add("table-layout", () => Lay(new() { Layout = new Dictionary<string, string>() }));
        gallery.Add("table-covered", () => Lay(new() { Layout = new Dictionary<string, string>(), Extras = [new(ExtraObjectType.HiddenObject, 30)] }));
        gallery.Add("table-linked", () => Lay(new() { Layout = new Dictionary<string, string>(), Extras = [new(ExtraObjectType.LinkedObject, 30)] }));
        gallery.Add("table-linked-heap", () => Lay(new() { Triples = 30, Extras = [new(ExtraObjectType.LinkedObject, 30)] }));
    }

    static IEnumerator<Wait> Lay(TableSetup setup)
    {
        if (ObjectLoader.I.GetPrefabs().Count == 0) ObjectLoader.I.UpdatePrefabs("00-garden", 12);
        Game.Current.Root.Add(new Canvas { Children = [new Image(setup.Theme.Picture) { Anchor = Anchor.Center, IsOpaque = true }] });
        var level = Game.Current.Root.Add(new TableLevel(setup));
        yield return Wait.Until(() => level is { IsBusy: false, Table.IsMoving: false });
        foreach (var piece in level.Pieces.Where(piece => !piece.IsCovered).Take(4).ToList())
        {
            level.Tap(piece);
            yield return Wait.Seconds(1);
        }
        yield return Wait.Until(() => !level.Table.IsMoving);
    }
}
