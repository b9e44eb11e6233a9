using Trillium.Cloud;
using Trillium.Social;

namespace Trillium.Tests;

public sealed class ChatTests : SocialTest
{
    readonly List<string> chatUpdates = [];

    public ChatTests()
    {
        SignIn();
        ChatListener.I.OnGetPublicMessages += (channel, messages) =>
            chatUpdates.Add($"{channel}: {string.Join(' ', messages.Select(message => message.Message))}");
    }

    void SendMessages(params string[] words)
    {
        foreach (var word in words)
        {
            ChatManager.I.SendPublicMessage(new() { Channel = "roses", Message = word }, TimeSpan.FromDays(7));
            Clock.Advance(TimeSpan.FromSeconds(0.3));
            Input.Wait();
        }
    }

    [Fact]
    public void Chat_history_is_kept_on_the_device_in_order()
    {
        SendMessages("one", "two", "three");
        ChatManager.I.Listen("roses", 3);
        SendMessages("four");
        Assert.Equal("roses: two three four", chatUpdates[^1]);

        ChatManager.I.StopListening("roses");
        Cloud.Stored.Clear();
        SendMessages("five");
        Cloud.Stored["UserChat/other"] = new() { ["channel"] = "tulips", ["message"] = "foreign", ["updatedAt"] = Timestamp.From(Clock.GetUtcNow()) };
        ChatManager.I.Listen("roses", 3);
        Input.Wait();
        // Messages that the cloud has deleted disappear from the device, too.
        Assert.Equal("roses: five", chatUpdates[^1]);
    }

    [Fact]
    public void Changed_message_keeps_its_position()
    {
        ChatManager.I.Listen("roses");
        SendMessages("one", "two", "three");
        ChatMessage? secondMessage = null;
        ChatListener.I.OnGetPublicMessages += (_, messages) => secondMessage = messages[1];
        SendMessages("four");
        ChatManager.I.UpdatePublicMessage(secondMessage! with { Message = "TWO" });
        Input.Wait();
        Assert.Equal("roses: one TWO three four", chatUpdates[^1]);
    }

    [Fact]
    public void Signing_out_stops_chat_updates()
    {
        ChatManager.I.Listen("roses");
        LoginManager.I.SignOut();
        SignIn("bob");
        chatUpdates.Clear();
        SendMessages("secret");
        Assert.Empty(chatUpdates);
        Assert.False(ChatManager.I.IsListening("roses"));
    }

    [Theory]
    [InlineData("What the fuck, IDIOT!", "What the ****, *****!")]
    [InlineData("Shitake and cocktails", "Shitake and cocktails")]
    [InlineData("What the f\u200Dü\u0441k", "What the *****")]
    [InlineData("1d10t, id!ot7 or TheIdiot", "*****, ****** or ********")]
    [InlineData("Hey ⓘⓓⓘⓞⓣ and 𝓲𝓭𝓲𝓸𝓽, look 🌻", "Hey ***** and **********, look 🌻")]
    [InlineData("The Nazis", "The *****")]
    [InlineData("He said Sieg  Heil, gas the Jews!", "He said ****  ****, *** *** ****!")]
    [InlineData("The pen is in half of the white towers", "The pen is in half of the white towers")]
    [InlineData("Kian, level 7177135, is it 5 o'clock?Yes!No", "Kian, level 7177135, is it 5 o'clock?Yes!No")]
    [InlineData("Go f u c k yourself", "Go ******* yourself")]
    [InlineData("Kill yourself! Or kill the time yourself", "**** ********! Or kill the time yourself")]
    [InlineData("You are a b.i.t.c.h, sh-it and fu.ck", "You are ***********, ***** and *****")]
    [InlineData("F*ck, wh*re, shhhiiit, fvcking and assshole", "****, *****, ********, ******* and ********")]
    [InlineData("A B C is 2*3 o.k. in the U.S.A., J. R. R. Tolkien", "A B C is 2*3 o.k. in the U.S.A., J. R. R. Tolkien")]
    [InlineData("", "")]
    public void Rude_words_are_masked_but_not_parts_of_others(string text, string masked) => Assert.Equal(masked, ProfanityFilter.ReplaceAll(text));
}
