using Trillium.Engine;

namespace Trillium.App;

/// <summary>Chooses the quote on the splash screen: at each start, one from the next topic.</summary>
public sealed class QuoteData(string text)
{
    static readonly Stored<int> nextTopicIndex = new("TopicQuoteKey", 0, StorageScope.Device);
    static readonly Stored<int> nextQuoteIndex = new("QuoteKey", 0, StorageScope.Device);

    /// <summary>The quotes of each topic. In the text, a topic begins with "# Name", followed by one quote per line.</summary>
    readonly string[][] topics =
    [
        .. text.Split('#', StringSplitOptions.RemoveEmptyEntries)
            .Select(topic => topic.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)[1..])
            .Where(quotes => quotes.Length > 0),
    ];

    /// <summary>Returns the quote for this start, and selects the one for the next start. Empty if there are no quotes.</summary>
    public string GetQuote()
    {
        if (topics.Length == 0) return "";
        var topicIndex = Math.Clamp(nextTopicIndex.Value, 0, topics.Length - 1);
        var quotes = topics[topicIndex];
        var quoteIndex = nextQuoteIndex.Value is var storedIndex && storedIndex >= 0 && storedIndex < quotes.Length ? storedIndex : 0;
        var isLastTopic = topicIndex == topics.Length - 1;
        nextTopicIndex.Value = isLastTopic ? 0 : topicIndex + 1;
        nextQuoteIndex.Value = isLastTopic ? quoteIndex + 1 : quoteIndex;
        return quotes[quoteIndex];
    }
}
