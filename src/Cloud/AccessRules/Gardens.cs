namespace Trillium.Cloud;

/// <summary>The saved progress of players, called their garden. Clients read and write it as a field of the "User" document, but it is stored
/// separately, because it is large and private.</summary>
static class Gardens
{
    public const string FieldName = "gameData";

    /// <summary>Whether a field path names the garden or a value in it.</summary>
    public static bool IsGardenField(string field) => field == FieldName || field.StartsWith($"{FieldName}.", StringComparison.Ordinal);

    /// <summary>Returns the fields of a "User" document together with the garden.</summary>
    public static Fields MergeGarden(Store store, Document user) => user.Fields.Merge(store.Read(GetPath(user.Id)).Fields);

    /// <summary>Moves the garden out of the fields of a "User" document. If they contain none, deletes the stored garden.</summary>
    public static void SaveSeparately(Caller caller, Fields userFields)
    {
        if (userFields.Remove(FieldName, out var garden))
            caller.Store.Write(GetPath(caller.Id), new() { [FieldName] = garden }, caller.Settings.MaxDocumentLength);
        else Delete(caller.Store, caller.Id);
    }

    public static void Delete(Store store, string id) => store.Delete(GetPath(id));

    static DocumentPath GetPath(string id) => new(Collections.Garden, id);
}
