using Trillium.Cloud;

namespace Trillium.Tests;

public sealed class NameTests
{
    [Theory]
    [InlineData("Admin")]
    [InlineData("Ad\u200Dmin")]
    [InlineData("Ad\uFE0Fmin 7")]
    [InlineData("Ad\u3164min")]
    [InlineData("Ａｄｍｉｎ")]
    [InlineData("𝓐𝓭𝓶𝓲𝓷")]
    [InlineData("Ⓐⓓⓜⓘⓝ")]
    [InlineData("ᴀᴅᴍɪɴ")]
    [InlineData("Аdмın")]
    [InlineData("Ädmíň")]
    [InlineData("Αdmιn")]
    [InlineData("The OfficiaI Team")]
    [InlineData("0fficial")]
    [InlineData("Oﬃcial")]
    [InlineData("ꓮdⅯ１n")]
    [InlineData("@dm|n")]
    [InlineData("Ⲁdm¡n")]
    [InlineData("Big ѕhіt")]
    [InlineData("Ad-min")]
    [InlineData("A d m i n 1")]
    [InlineData("Ad min")]
    [InlineData("A dmin Team")]
    [InlineData("The S u p p o r t")]
    [InlineData("The Sup_port")]
    [InlineData("S.h.i.t Team")]
    [InlineData("F u c k")]
    [InlineData("5upp0rt")]
    [InlineData("AdminAnna")]
    [InlineData("Nazi88")]
    [InlineData("Idi0tIan")]
    public void Reserved_and_rude_names_are_rejected_even_if_disguised(string name) => Assert.False(TextClassifier.IsAllowedName(name));

    [Theory]
    [InlineData("Anna Öberg-Åström 2")]
    [InlineData("Ana-Maria")]
    [InlineData("Al Bundy")]
    [InlineData("Mo D.")]
    [InlineData("Shi T")]
    [InlineData("Ky25")]
    [InlineData("Nazir Whitler")]
    [InlineData("Josef Uckermann")]
    [InlineData("Niger McArthur")]
    [InlineData("G.M. Miller")]
    [InlineData("Susana Lopez")]
    [InlineData("Smash Hit 0")]
    [InlineData("Pen-Pals Ashley")]
    [InlineData("Jean-François O’Neill")]
    [InlineData("Nguyễn Thị Bích Phượng")]
    [InlineData("Đặng Cẩm Tú")]
    [InlineData("İpek Işık")]
    [InlineData("Łukasz Żółć")]
    [InlineData("Соня Корнилова")]
    [InlineData("Тимур Махмудов")]
    [InlineData("Οδυσσέας Κωνσταντίνου")]
    [InlineData("محمّدٌ عبد الله")]
    [InlineData("می\u200Cخواهم")]
    [InlineData("क्षितिज श्रीवास्तव")]
    [InlineData("শ্রীমতী")]
    [InlineData("กิตติ์ธนัตถ์ ที่รัก")]
    [InlineData("လျှို့ဝှက်")]
    [InlineData("བསྒྲུབས")]
    [InlineData("שָׁלוֹם")]
    [InlineData("김민수")]
    [InlineData("山田 太郎")]
    [InlineData("Գոռ Սարգսյան")]
    [InlineData("👩‍🌾🌻❤️ 1️⃣")]
    public void Harmless_names_in_many_scripts_stay_unchanged(string name) => Assert.Equal(name, TextSanitizer.CleanName(name, 50));

    [Fact]
    public void Combining_marks_on_a_letter_are_limited()
    {
        var marks = string.Concat(Enumerable.Repeat("\u0301\u200D", 20));
        Assert.Equal(4, TextSanitizer.CleanName($"E{marks}ve", 50).Count(character => character == '\u0301'));
    }
}
