using Trillium.Social;

namespace Trillium.Tests;

public sealed class MailTests : SocialTest
{
    readonly List<string> mailUpdates = [];

    public MailTests()
    {
        SignIn();
        MailListener.I.OnReloaded += mails =>
            mailUpdates.Add(string.Join(' ', mails.Select(mail => $"{mail.Sender}:{mail.GiftMails.Sum(gift => gift.GiftCount)}")));
    }

    [Fact]
    public void Gift_can_be_claimed_once()
    {
        MailManager.I.Listen(10);
        MailManager.I.Send(new("anna", "for you") { GiftMails = [new("coin", 20)] }, TimeSpan.FromDays(7));
        MailManager.I.Send(new("bob", "not for you"), TimeSpan.FromDays(7));
        Input.Wait();
        Assert.Equal("anna:20", mailUpdates[^1]);

        var claimCount = 0;
        var id = Cloud.Stored.Keys.First(key => key.StartsWith("UserMail"))["UserMail/".Length..];
        for (var taps = 0; taps < 2; taps++) MailManager.I.Delete(id, answer => claimCount += answer.Succeeded ? 1 : 0);
        Input.Wait();
        Assert.Equal((1, ""), (claimCount, mailUpdates[^1]));
    }

    [Fact]
    public void Signing_out_stops_mail_updates()
    {
        MailManager.I.Listen(10);
        MailManager.I.Listen(5);
        LoginManager.I.SignOut();
        Assert.False(MailManager.I.IsListening);
        SignIn("bob");
        mailUpdates.Clear();
        MailManager.I.Send(new("anna", "late"), TimeSpan.FromDays(7));
        Input.Wait();
        Assert.Empty(mailUpdates);
    }
}
