using System.Reflection;
using BrixGame;
using Builder.Tables;

namespace Tests.Tables;

public sealed class SchemaTests
{
    /// <summary>Every table in the order of the start: columns, key, marks, and the texts that its rows offer.</summary>
    private const string agreed = """
        ConfAchievementTerms 14 sn scripts Name Describe1 Describe2 Describe3
        ConfAchievementEnumeration 1 sn
        ConfActivity 2 sn
        ConfAnimalAI 6 sn scripts
        ConfAnimalType 21 sn scripts Name
        ConfArea 6 sn
        ConfBotany 7 sn preloaded scripts
        ConfTree 6 sn scripts
        ConfBuildingBasics 17 sn preloaded scripts Name ExtendedField4
        ConfBuildingLimit 11 sn preloaded scripts
        ConfBuildingList 6 sn scripts ListName
        ConfDepot 7 sn scripts
        ConfEmoji 5 sn scripts
        ConfExpression 8 sn scripts Name
        ConfExtraRewards 1 sn
        ConfFarm 1 sn
        ConfFBShare 5 sn scripts title content
        ConfSharingConditions 7 sn scripts
        ConfFeed 11 sn preloaded scripts
        ConfFriends 7 sn scripts RelationType Describe
        ConfFunOpen 3 sn
        ConfOpenType 4 sn Tooltip
        ConfLevelGift 3 sn name
        ConfGiftBag 8 sn scripts des
        ConfGuide 5 Sn scripts Text
        ConfItem 17 sn preloaded scripts name description wap
        ConfLanguage 5 sn scripts
        ConfDisplayLanguage 3 sn
        ConfBoothLattice 1 sn
        ConfLeagueIcon 3 sn scripts
        ConfLeagueJob 6 sn scripts JobName
        ConfLeagueActivity 5 sn scripts ActivityName Introduction
        ConfLeagueValue 2 sn
        ConfStoreWeight 3 sn
        ConfLevel 10 sn
        ConfMail 3 sn scripts
        ConfMailContent 6 sn scripts MailHeadline MailContent
        ConfManufacture 8 Sn preloaded scripts
        ConfManufactureFactory 3 Sn scripts
        ConfModelType 6 sn
        ConfBuildingType 10 sn scripts
        ConfTreeType 10 sn scripts
        ConfMonthCard 10 sn scripts name
        ConfChineseName 8 sn
        ConfNPCShop 4 sn name
        ConfParam 2 sn scripts
        ConfPayCurrency 5 sn scripts
        ConfPayCharge 15 sn scripts name
        ConfPigAttackPath 6 sn
        ConfRankingList 6 sn
        ConfState 5 sn scripts
        ConfProfilePhoto 3 sn scripts
        ConfOrderPortrait 2 sn
        ConfRoleName 2 sn
        ConfShipReward 1 sn
        ConfShipGoAwayPath 17 sn des
        ConfStr 2 sn preloaded scripts strContent
        ConfDonate 6 sn scripts Name
        ConfDonateFrequency 2 Fre
        ConfTechnologyLevel 4 sn scripts Name
        ConfTechnologySkills 7 sn scripts Name Describe1
        ConfTechnologyUpgrade 7 sn scripts
        ConfUnLock 11 sn scripts
        ConfUnLockCoe 3 sn scripts
        """;

    [Fact]
    public void The_tables_are_those_that_client_server_and_scripts_agreed_on()
    {
        var tables = TableCompiler.ReadSchema().Select(table => string.Join(' ', new[]
        {
            table.Name,
            table.Columns.Count.ToString(),
            table.Key.Name,
            table.Preloaded ? "preloaded" : "",
            Bound(table.Name).Any() && IsPromised(table.Name) ? "scripts" : "",
            string.Join(' ', table.Columns.Where(c => c.IsTextId).Select(c => c.PropertyName)),
        }.Where(word => word != "")));

        Assert.Equal(agreed.Split('\n'), tables);
    }

    [Theory]
    [InlineData("ConfItem", "BigIcon DonateNumber Get GetConfig Icon StorageType Subclass description minimumValue name openLevel price sn wap")]
    [InlineData("ConfBuildingBasics", "Coordinate ExtendedField1 ExtendedField2 ExtendedField3 FunctionType Get GetConfig Heigh Icon Model Name Width sn sound")]
    [InlineData("ConfProfilePhoto", "sn")]
    [InlineData("ConfSharingConditions", "AwardCount AwardType ConditionValue FBType GetConfig SharingType array")]
    public void Scripts_see_what_they_were_promised(string table, string promised) =>
        Assert.Subset(Bound(table).Select(member => member.Name).ToHashSet(), promised.Split(' ').ToHashSet());

    [Fact]
    public void Scripts_see_nothing_but_what_the_schema_marks()
    {
        foreach (var table in TableCompiler.ReadSchema())
        {
            var marked = table.Columns.Where(c => c.ForScripts).Select(c => c.PropertyName).Concat(table.ScriptOperations.Select(name => name.Replace("ByColumn", "")));
            Assert.Equal(marked.Order(StringComparer.Ordinal), Bound(table.Name).Select(member => member.Name).Order(StringComparer.Ordinal));
        }
    }

    /// <summary>Further tables are opened as the scripts come to need them.</summary>
    private static bool IsPromised(string table) => agreed.Split('\n').Any(line => line.StartsWith(table + ' ') && line.Contains(" scripts"));

    private static IEnumerable<MemberInfo> Bound(string table) =>
        typeof(ConfFact).Assembly.GetType("BrixGame." + table)!.GetMembers().Where(member => member.IsDefined(typeof(ForScriptsAttribute)));
}
