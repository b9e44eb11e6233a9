using Trillium.Engine;

namespace Trillium.App;

/// <summary>Keeps blocks of values in files that only make sense on this device.</summary>
public sealed class SaveGameManager(DataFolder folder)
{
    readonly SaveFile mandatory = new(folder, "jfqxbmnhutwgeiulrxfmbjcfeav");
    readonly SaveFile optional = new(folder, "rjbbjjijjefyflkqivdceumjw");

    public static SaveGameManager I => Player.Current.Get(() => new SaveGameManager(Player.Current.Get<DataFolder>()));

    public void RegisterMandatoryData(string name, ISaveData data) => mandatory.Add(name, data);
    public void RegisterOptionalData(string name, ISaveData data) => optional.Add(name, data);

    /// <summary>Hands every block what was kept of it. Nothing is written before.</summary>
    public void Load()
    {
        mandatory.Load();
        optional.Load();
    }

    /// <summary>Writes what changed; answers whether all of it is safe on the disk now.</summary>
    public bool Save() => mandatory.Save() & optional.Save();
}
