using Trillium.Engine;

namespace Trillium.App;

/// <summary>The words on the splash: each start shows the next topic's, and after all topics the next round of them.</summary>
public sealed class QuoteData(string text)
{
    static readonly Stored<int> nextTopic = new("TopicQuoteKey", 0, Fate.Device);
    static readonly Stored<int> nextQuote = new("QuoteKey", 0, Fate.Device);

    /// <summary>Topics are headed "# Name", with a quote on each line below.</summary>
    readonly string[][] topics =
    [
        .. text.Split('#', StringSplitOptions.RemoveEmptyEntries)
            .Select(topic => topic.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)[1..])
            .Where(quotes => quotes.Length > 0),
    ];

    /// <summary>Empty when there are no quotes.</summary>
    public string GetQuote()
    {
        if (topics.Length == 0) return "";
        var topic = Math.Clamp(nextTopic.Value, 0, topics.Length - 1);
        var quotes = topics[topic];
        var quote = nextQuote.Value is var next && next >= 0 && next < quotes.Length ? next : 0;
        var isLast = topic == topics.Length - 1;
        nextTopic.Value = isLast ? 0 : topic + 1;
        nextQuote.Value = isLast ? quote + 1 : quote;
        return quotes[quote];
    }
}
