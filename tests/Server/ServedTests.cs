using Trillium.Cloud;

namespace Trillium.Tests;

// What players do comes out the same behind one server, and behind two that share a database.

public sealed class ServedDocumentTests : DocumentTests
{
    protected override IPlace Open(CloudSettings settings, TimeProvider time) => ServedPlace.OfOne(settings, time);
}

public sealed class SharedDocumentTests : DocumentTests
{
    protected override IPlace Open(CloudSettings settings, TimeProvider time) => ServedPlace.OfTwo(settings, time);
}

public sealed class ServedGuildTests : GuildTests
{
    protected override IPlace Open(CloudSettings settings, TimeProvider time) => ServedPlace.OfOne(settings, time);
}

public sealed class SharedGuildTests : GuildTests
{
    protected override IPlace Open(CloudSettings settings, TimeProvider time) => ServedPlace.OfTwo(settings, time);
}

public sealed class ServedRankTests : RankTests
{
    protected override IPlace Open(CloudSettings settings, TimeProvider time) => ServedPlace.OfOne(settings, time);
}

public sealed class SharedRankTests : RankTests
{
    protected override IPlace Open(CloudSettings settings, TimeProvider time) => ServedPlace.OfTwo(settings, time);
}

public sealed class ServedRightsTests : RightsTests
{
    protected override IPlace Open(CloudSettings settings, TimeProvider time) => ServedPlace.OfOne(settings, time);
}

public sealed class SharedRightsTests : RightsTests
{
    protected override IPlace Open(CloudSettings settings, TimeProvider time) => ServedPlace.OfTwo(settings, time);
}

public sealed class ServedOpenDoorTests : OpenDoorTests
{
    protected override IPlace Open(CloudSettings settings, TimeProvider time) => ServedPlace.OfOne(settings, time);
}

public sealed class SharedOpenDoorTests : OpenDoorTests
{
    protected override IPlace Open(CloudSettings settings, TimeProvider time) => ServedPlace.OfTwo(settings, time);
}

public sealed class ServedCompanyTests : CompanyTests
{
    protected override IPlace Open(CloudSettings settings, TimeProvider time) => ServedPlace.OfOne(settings, time);
}
