using Trillium.Cloud;

namespace Trillium.Tests;

/// <summary>Tests a failing subscription. Runs without a server, because the query contains NaN, which cannot be sent as JSON.</summary>
public sealed class SubscriptionTests : CloudTest
{
    [Fact]
    public void Failing_subscription_does_not_block_others()
    {
        var anna = Open().SignInAs("Anna");
        var (resultCount, query) = (0, new Query("User"));
        anna.Cloud.Documents.Subscribe(query.Where("level", double.NaN), _ => { });
        anna.Cloud.Documents.Subscribe(query, _ => resultCount++);
        anna.WaitUntil(() => resultCount == 1);
    }
}
