using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class SocialUIDemoTests
{
    [Fact]
    public void Every_key_of_the_testers_bench_works()
    {
        List<string> faults = [];
        using var listening = Log.Listen(faults.Add, LogLevel.Error);
        using var fresh = new FreshGame();
        AutoLogin.Start();
        fresh.Hand.Wait(3);
        for (var page = 0; page < 5; page++)
        {
            var bench = StateManager.I.Open(new SocialUIDemo(page));
            fresh.Hand.Wait(0.5f);
            foreach (var field in bench.FindAll<InputField>().Where(field => field.Text.Length == 0)) field.Text = "Roses";
            string[] keys = [.. bench.FindAll<PushButton>().Select(key => key.Text)];
            Assert.NotEmpty(keys);
            foreach (var key in keys)
            {
                bench.FindAll<PushButton>().FirstOrDefault(button => button.Text == key)?.Click();
                // Fifteen accounts take their time.
                fresh.Hand.Wait(key.Contains("MORE") ? 10 : 1);
            }
            bench.Close();
            fresh.Hand.Wait(1);
        }
        Assert.Empty(faults);
        IReadOnlyList<LeaderboardRank> best = [];
        LeaderboardManager.I.GetTopRanks(Leaderboards.Players, callback: answer => best = answer.Value!);
        fresh.Hand.Wait(0.5f);
        Assert.Equal(16, best.Count);
    }
}
