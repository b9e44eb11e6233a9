namespace Trillium.Cloud;

/// <summary>Deletes the chat messages of deleted players and teams, in batches, because there can be very many.</summary>
static class MessageCleanup
{
    const int BatchSize = 200;

    /// <param name="field">The field of the messages that contains the id: "sender" or "channel".</param>
    public static void Start(Store store, string field, string id)
    {
        if (!TryDeleteAll(store, new Query(Collections.Chat).Where(field, id)))
            store.Write(new(Collections.MessageCleanup, id), new() { ["field"] = field, ["at"] = Marker.Now });
    }

    /// <summary>False if no cleanup is left to do.</summary>
    public static bool DeleteNextBatch(Store store)
    {
        if (store.Find(new Query(Collections.MessageCleanup) with { Limit = 1 }) is not [var cleanup]) return false;
        // Keep newer messages: somebody may have created an account with the same id since the deletion.
        var messageQuery = new Query(Collections.Chat).Where(cleanup.Fields.GetString("field"), cleanup.Id)
            .Where("createdAt", Comparison.Less, cleanup.Fields["at"]!);
        if (TryDeleteAll(store, messageQuery)) store.Delete(cleanup.Path);
        return true;
    }

    /// <summary>Deletes a batch. True if it was the last one.</summary>
    static bool TryDeleteAll(Store store, Query messageQuery)
    {
        var batch = store.FindAny(messageQuery, BatchSize);
        foreach (var message in batch) store.Delete(message.Path);
        return batch.Count < BatchSize;
    }
}
