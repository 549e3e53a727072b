namespace Frameward.Game.Tests.Config;

public class LanguagesConfigTests
{
    // No translations are loaded in these tests, so GetText uses the key itself as the text.
    [Theory]
    [InlineData("{0}/{1}", "5/10"), InlineData("{1}{1}", "1010"), InlineData("{0}{2}", "5{2}"), InlineData("plain", "plain"), InlineData(null, "")]
    public void PlaceholdersAreReplacedByArguments(string? text, string expected) => Assert.Equal(expected, new LanguagesConfig().GetText(text, 5, 10));

    [Fact]
    public void PlaceholderInsideArgumentIsReplaced() => Assert.Equal("a", new LanguagesConfig().GetText("{0}", "{1}{2}", "a", null));
}
