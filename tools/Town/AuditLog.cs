namespace Trillium.Tools;

/// <summary>What players know to have happened, to be compared with what the cloud holds.</summary>
sealed class Books
{
    /// <summary>Gifts that were paid, by their mail, with the ask that they answered.</summary>
    public Dictionary<string, string> Paid { get; } = [];

    /// <summary>Players have ended between throwing a mail away and hearing that it was gone: such gifts are nobody's.</summary>
    public int Forsaken { get; set; }

    /// <summary>Messages that the cloud has confirmed.</summary>
    public HashSet<string> Said { get; } = [];

    public int Requests { get; set; }
    public int Refused { get; set; }
    public List<string> Wrong { get; } = [];
}
