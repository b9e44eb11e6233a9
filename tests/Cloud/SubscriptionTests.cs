using Trillium.Cloud;

namespace Trillium.Tests;

/// <summary>Runs only in this process: no network connection would let this query through.</summary>
public sealed class SubscriptionTests : CloudTest
{
    [Fact]
    public void Failing_subscription_does_not_block_others()
    {
        var anna = Open().SignInAs("Anna");
        var (results, query) = (0, new Query("User"));
        anna.Cloud.Documents.Subscribe(query.Where("level", double.NaN), _ => { });
        anna.Cloud.Documents.Subscribe(query, _ => results++);
        anna.WaitUntil(() => results == 1);
    }
}
