using Trillium.Ports;

namespace Trillium.Tests;

public sealed class SystemRegionTests
{
    [Theory]
    [InlineData("pt_BR.UTF-8", "BR")]
    [InlineData("de_AT@euro", "AT")]
    [InlineData("fr-CA", "CA")]
    [InlineData("sr-Latn-RS", "RS")]
    [InlineData("C.UTF-8", "")]
    [InlineData("en", "")]
    [InlineData("", "")]
    public void Country_is_read_from_a_locale(string locale, string code) => Assert.Equal(code, SystemRegion.ParseCountry(locale));
}
