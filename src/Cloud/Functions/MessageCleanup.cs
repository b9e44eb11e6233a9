namespace Trillium.Cloud;

/// <summary>Deletes the chat messages and mails of deleted or muted players and of deleted teams, in batches, because there can be very many.</summary>
static class MessageCleanup
{
    const int BatchSize = 200;

    /// <param name="field">The field of the messages that contains the id, such as "sender".</param>
    public static void Start(Store store, string collection, string field, string id)
    {
        if (!TryDeleteAll(store, new Query(collection).Where(field, id), field))
            store.Write(new(Collections.MessageCleanup, $"{id}_{collection}_{field}"),
                new() { ["collection"] = collection, ["field"] = field, ["id"] = id, ["at"] = Marker.Now });
    }

    /// <summary>False if no cleanup is left to do.</summary>
    public static bool DeleteNextBatch(Store store)
    {
        if (store.Find(new Query(Collections.MessageCleanup) with { Limit = 1 }) is not [var cleanup]) return false;
        // Earlier versions deleted only chat messages in batches, and used the id as that of the cleanup.
        var (fields, collection, id) = (cleanup.Fields, cleanup.Fields.GetString("collection", Collections.Chat), cleanup.Fields.GetString("id", cleanup.Id));
        // Keep newer messages: somebody may have created an account with the same id since the deletion.
        var field = fields.GetString("field");
        var messageQuery = new Query(collection).Where(field, id).Where("createdAt", Comparison.Less, fields["at"]!);
        if (TryDeleteAll(store, messageQuery, field)) store.Delete(cleanup.Path);
        return true;
    }

    /// <summary>Deletes a batch. True if it was the last one.</summary>
    static bool TryDeleteAll(Store store, Query messageQuery, string field)
    {
        if (messageQuery.Collection != Collections.Mail || field != "sender") return store.DeleteAll(messageQuery, BatchSize) < BatchSize;
        var mails = store.Find(messageQuery with { Limit = BatchSize });
        foreach (var mail in mails)
        {
            // A gift belongs to its recipient: remove only what tells about the sender. Clients look up the id, so it must not be empty.
            if (MailRule.IsGift(mail.Fields)) store.Merge(mail.Path, new() { ["sender"] = "nobody", ["name"] = "Your team", ["message"] = "" });
            else store.Delete(mail.Path);
        }
        return mails.Count < BatchSize;
    }
}
