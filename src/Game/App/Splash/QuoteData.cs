using Trillium.Engine;

namespace Trillium.App;

/// <summary>Chooses the quote on the splash screen. Each start uses the next topic; after the last topic, the next quote of each.</summary>
public sealed class QuoteData(string text)
{
    static readonly Stored<int> nextTopic = new("TopicQuoteKey", 0, StorageScope.Device);
    static readonly Stored<int> nextQuote = new("QuoteKey", 0, StorageScope.Device);

    /// <summary>A topic begins with "# Name", followed by one quote per line.</summary>
    readonly string[][] topics =
    [
        .. text.Split('#', StringSplitOptions.RemoveEmptyEntries)
            .Select(topic => topic.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)[1..])
            .Where(quotes => quotes.Length > 0),
    ];

    /// <summary>Returns an empty text if there are no quotes.</summary>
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
