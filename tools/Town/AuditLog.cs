namespace Trillium.Tools;

/// <summary>Records what players know to have happened. The audit compares it with the database.</summary>
sealed class AuditLog
{
    /// <summary>Gifts that were paid: the id of the request, by the id of the mail.</summary>
    public Dictionary<string, string> PaidGifts { get; } = [];

    /// <summary>Gifts whose mail was deleted, while the player's game ended before it received the answer. They may not have been paid.</summary>
    public int UncertainGifts { get; set; }

    /// <summary>Ids of the messages that the cloud has confirmed.</summary>
    public HashSet<string> SentMessages { get; } = [];

    public int Requests { get; set; }
    public int RejectedRequests { get; set; }
    public List<string> Errors { get; } = [];
}
