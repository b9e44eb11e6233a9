namespace Trillium.Tools;

/// <summary>Records results of the simulated players' requests, and all errors. <see cref="Auditor"/> compares the gifts with the database.</summary>
sealed class AuditLog
{
    /// <summary>The ID of the gift request for each gift that a player has tried to claim. The key is the ID of the gift's mail.</summary>
    public Dictionary<string, string> ClaimedGifts { get; } = [];

    /// <summary>Ids of the mails whose gift was paid. Some claimed gifts are missing here, because the answer was lost.</summary>
    public HashSet<string> PaidGifts { get; } = [];

    /// <summary>Ids of the messages that the cloud has confirmed.</summary>
    public HashSet<string> SentMessages { get; } = [];

    public int RequestCount { get; set; }
    /// <summary>Includes requests of attackers, whether they failed or not.</summary>
    public int FailedOrRogueRequestCount { get; set; }
    public List<string> Errors { get; } = [];
}
