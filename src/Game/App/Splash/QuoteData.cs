using Trillium.Engine;

namespace Trillium.App;

/// <summary>The words on the splash: each start shows the next topic's, and after all topics the next round of them.</summary>
public sealed class QuoteData(string text)
{
    const string TopicKey = "TopicQuoteKey";
    const string QuoteKey = "QuoteKey";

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
        var topic = Math.Clamp(Preferences.I.Get(TopicKey, 0), 0, topics.Length - 1);
        var quotes = topics[topic];
        var quote = Preferences.I.Get(QuoteKey, 0) is var next && next >= 0 && next < quotes.Length ? next : 0;
        var isLast = topic == topics.Length - 1;
        Preferences.I.Set(TopicKey, isLast ? 0 : topic + 1);
        Preferences.I.Set(QuoteKey, isLast ? quote + 1 : quote);
        return quotes[quote];
    }
}
