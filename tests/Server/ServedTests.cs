using Trillium.Cloud;

namespace Trillium.Tests;

// Repeats the tests with one server, and with two that share a database.

public sealed class ServedDocumentTests : DocumentTests
{
    protected override ITestCloud Open(CloudSettings settings, TimeProvider time) => ServedCloud.WithOneServer(settings, time);
}

public sealed class SharedDocumentTests : DocumentTests
{
    protected override ITestCloud Open(CloudSettings settings, TimeProvider time) => ServedCloud.WithTwoServers(settings, time);
}

public sealed class ServedGuildTests : GuildTests
{
    protected override ITestCloud Open(CloudSettings settings, TimeProvider time) => ServedCloud.WithOneServer(settings, time);
}

public sealed class SharedGuildTests : GuildTests
{
    protected override ITestCloud Open(CloudSettings settings, TimeProvider time) => ServedCloud.WithTwoServers(settings, time);
}

public sealed class ServedRankTests : RankTests
{
    protected override ITestCloud Open(CloudSettings settings, TimeProvider time) => ServedCloud.WithOneServer(settings, time);
}

public sealed class SharedRankTests : RankTests
{
    protected override ITestCloud Open(CloudSettings settings, TimeProvider time) => ServedCloud.WithTwoServers(settings, time);
}

public sealed class ServedAccessRuleTests : AccessRuleTests
{
    protected override ITestCloud Open(CloudSettings settings, TimeProvider time) => ServedCloud.WithOneServer(settings, time);
}

public sealed class SharedAccessRuleTests : AccessRuleTests
{
    protected override ITestCloud Open(CloudSettings settings, TimeProvider time) => ServedCloud.WithTwoServers(settings, time);
}

public sealed class ServedHostileClientTests : HostileClientTests
{
    protected override ITestCloud Open(CloudSettings settings, TimeProvider time) => ServedCloud.WithOneServer(settings, time);
}

public sealed class SharedHostileClientTests : HostileClientTests
{
    protected override ITestCloud Open(CloudSettings settings, TimeProvider time) => ServedCloud.WithTwoServers(settings, time);
}

public sealed class ServedNeighbourCountryTests : NeighbourCountryTests
{
    protected override ITestCloud Open(CloudSettings settings, TimeProvider time) => ServedCloud.WithOneServer(settings, time);
}

public sealed class ServedNeighbourTeamTests : NeighbourTeamTests
{
    protected override ITestCloud Open(CloudSettings settings, TimeProvider time) => ServedCloud.WithOneServer(settings, time);
}
