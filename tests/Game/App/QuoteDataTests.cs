using Trillium.App;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class QuoteDataTests
{
    readonly Game game = new();

    [Theory]
    [InlineData("# A\na1\na2\na3\n\n# B\nb1\nb2\nb3\n# C\nc1", "a1 b1 c1 a2 b2 c1 a2 b2 c1")]
    [InlineData("# A\na1\n# empty\n# B\nb1", "a1 b1 a1 b1")]
    [InlineData("", " ")]
    public void Every_start_shows_a_quote_of_the_next_topic(string text, string expected) =>
        Assert.Equal(expected, string.Join(' ', expected.Split(' ').Select(_ => new QuoteData(text).GetQuote())));

    [Fact]
    public void All_quotes_of_the_game_are_shown()
    {
        var quotes = new QuoteData(Content.ReadText("quotes"));
        Assert.Equal(30, Enumerable.Range(0, 30).Select(_ => quotes.GetQuote()).Distinct().Count());
    }
}
