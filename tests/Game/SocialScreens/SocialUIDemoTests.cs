using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class SocialUIDemoTests
{
    [Fact]
    public void Buttons_of_the_demo_work_without_errors()
    {
        List<string> errors = [];
        using var logSubscription = Log.Capture(errors.Add, LogLevel.Error);
        using var fresh = new FreshGame();
        AutoLogin.Start();
        fresh.Input.Wait(3);
        for (var page = 0; page < 5; page++)
        {
            var demo = StateManager.I.Open(new SocialUIDemo(page));
            fresh.Input.Wait(0.5f);
            foreach (var field in demo.FindAll<InputField>().Where(field => field.Text.Length == 0)) field.Text = "Roses";
            string[] buttonTexts = [.. demo.FindAll<PushButton>().Select(button => button.Text)];
            Assert.NotEmpty(buttonTexts);
            foreach (var text in buttonTexts)
            {
                demo.FindAll<PushButton>().FirstOrDefault(button => button.Text == text)?.Click();
                // The button with "MORE" creates fifteen accounts, which takes longer.
                fresh.Input.Wait(text.Contains("MORE") ? 10 : 1);
            }
            demo.Close();
            fresh.Input.Wait(1);
        }
        Assert.Empty(errors);
        IReadOnlyList<LeaderboardRank> topRanks = [];
        LeaderboardManager.I.GetTopRanks(Leaderboards.Players, callback: answer => topRanks = answer.Value!);
        fresh.Input.Wait(0.5f);
        Assert.Equal(16, topRanks.Count);
    }
}
