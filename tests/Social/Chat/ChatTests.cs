using Trillium.Cloud;
using Trillium.Social;

namespace Trillium.Tests;

public sealed class ChatTests : SocialTest
{
    readonly List<string> heard = [];

    public ChatTests()
    {
        SignIn();
        ChatListener.I.OnGetPublicMessages += (channel, messages) =>
            heard.Add($"{channel}: {string.Join(' ', messages.Select(message => message.Message))}");
    }

    void Say(params string[] words)
    {
        foreach (var word in words)
        {
            ChatManager.I.SendPublicMessage(new() { Channel = "roses", Message = word }, TimeSpan.FromDays(7));
            Clock.Pass(TimeSpan.FromSeconds(0.3));
            Hand.Wait();
        }
    }

    [Fact]
    public void A_chat_is_heard_from_its_oldest_message_on_and_remembered_by_the_device()
    {
        Say("one", "two", "three");
        ChatManager.I.Listen("roses", 3);
        Say("four");
        Assert.Equal("roses: two three four", heard[^1]);

        ChatManager.I.StopListening("roses");
        Cloud.Stored.Clear();
        Say("five");
        Cloud.Stored["UserChat/other"] = new() { ["channel"] = "tulips", ["message"] = "foreign", ["updatedAt"] = Stamp.Of(Clock.GetUtcNow()) };
        ChatManager.I.Listen("roses", 3);
        Hand.Wait();
        Assert.Equal("roses: three four five", heard[^1]);
    }

    [Fact]
    public void A_message_that_was_changed_stays_in_its_place()
    {
        ChatManager.I.Listen("roses");
        Say("one", "two", "three");
        ChatMessage? second = null;
        ChatListener.I.OnGetPublicMessages += (_, messages) => second = messages[1];
        Say("four");
        ChatManager.I.UpdatePublicMessage(second! with { Message = "TWO" });
        Hand.Wait();
        Assert.Equal("roses: one TWO three four", heard[^1]);
    }

    [Fact]
    public void Who_signs_out_hears_no_more_of_the_team()
    {
        ChatManager.I.Listen("roses");
        LoginManager.I.SignOut();
        SignIn("bob");
        heard.Clear();
        Say("secret");
        Assert.Empty(heard);
        Assert.False(ChatManager.I.IsListening("roses"));
    }

    [Theory]
    [InlineData("What the fuck, IDIOT!", "What the ****, *****!")]
    [InlineData("Shitake and cocktails", "Shitake and cocktails")]
    [InlineData("What the f\u200Dü\u0441k", "What the *****")]
    [InlineData("", "")]
    public void Rude_words_are_masked_and_longer_ones_left_alone(string text, string masked) =>
        Assert.Equal(masked, ProfanityFilter.ReplaceAll(text));
}
