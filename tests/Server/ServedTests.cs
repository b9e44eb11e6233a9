using Trillium.Cloud;

namespace Trillium.Tests;

// These classes repeat tests of the cloud with one server ("Served…") or with two servers that share a database ("Shared…").

public sealed class ServedDocumentTests : DocumentTests
{
    protected override ITestCloud CreateCloud(CloudSettings settings, TimeProvider time) => ServedCloud.WithOneServer(settings, time);
}

public sealed class SharedDocumentTests : DocumentTests
{
    protected override ITestCloud CreateCloud(CloudSettings settings, TimeProvider time) => ServedCloud.WithTwoServers(settings, time);
}

public sealed class ServedGuildTests : GuildTests
{
    protected override ITestCloud CreateCloud(CloudSettings settings, TimeProvider time) => ServedCloud.WithOneServer(settings, time);
}

public sealed class SharedGuildTests : GuildTests
{
    protected override ITestCloud CreateCloud(CloudSettings settings, TimeProvider time) => ServedCloud.WithTwoServers(settings, time);
}

public sealed class ServedRankTests : RankTests
{
    protected override ITestCloud CreateCloud(CloudSettings settings, TimeProvider time) => ServedCloud.WithOneServer(settings, time);
}

public sealed class SharedRankTests : RankTests
{
    protected override ITestCloud CreateCloud(CloudSettings settings, TimeProvider time) => ServedCloud.WithTwoServers(settings, time);
}

public sealed class ServedAccessRuleTests : AccessRuleTests
{
    protected override ITestCloud CreateCloud(CloudSettings settings, TimeProvider time) => ServedCloud.WithOneServer(settings, time);
}

public sealed class SharedAccessRuleTests : AccessRuleTests
{
    protected override ITestCloud CreateCloud(CloudSettings settings, TimeProvider time) => ServedCloud.WithTwoServers(settings, time);
}

public sealed class ServedHostileClientTests : HostileClientTests
{
    protected override ITestCloud CreateCloud(CloudSettings settings, TimeProvider time) => ServedCloud.WithOneServer(settings, time);
}

public sealed class SharedHostileClientTests : HostileClientTests
{
    protected override ITestCloud CreateCloud(CloudSettings settings, TimeProvider time) => ServedCloud.WithTwoServers(settings, time);
}

public sealed class ServedNeighbourCountryTests : NeighbourCountryTests
{
    protected override ITestCloud CreateCloud(CloudSettings settings, TimeProvider time) => ServedCloud.WithOneServer(settings, time);
}

public sealed class ServedNeighbourTeamTests : NeighbourTeamTests
{
    protected override ITestCloud CreateCloud(CloudSettings settings, TimeProvider time) => ServedCloud.WithOneServer(settings, time);
}
