using Trillium.Cloud;

namespace Trillium.Tests;

/// <summary>Within the games themselves, where a query may hold what no line would let through.</summary>
public sealed class ListenerTests : CloudTest
{
    [Fact]
    public void One_that_cannot_be_served_keeps_no_other_from_listening()
    {
        var anna = Open().Named("Anna");
        var (heard, query) = (0, new Query("User"));
        anna.Cloud.Documents.Listen(query.Where("level", double.NaN), _ => { });
        anna.Cloud.Documents.Listen(query, _ => heard++);
        anna.Until(() => heard == 1);
    }
}
