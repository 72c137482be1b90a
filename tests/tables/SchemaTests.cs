/*
 * Holds the table schema to two agreed lists, so that a change which client, server or scripts
 * would notice fails here first. The first test writes each table of the schema as a line and
 * compares it with the list of tables. The second looks by reflection at the compiled row classes
 * and lists the members marked for scripts. Both compare line by line in the order of the schema,
 * so moving a table counts as a change too. A change that is meant has to be made in the list as
 * well.
 */
using System.Reflection;
using BrixGame;
using Builder.Tables;

namespace Tests.Tables;

public sealed class SchemaTests
{
    /// <summary>Every table in the order of the start: columns, key, whether it is read at once, and the texts that its rows offer.</summary>
    private const string agreed = """
        ConfAchievementTerms 14 sn Name Describe1 Describe2 Describe3
        ConfAchievementEnumeration 1 sn
        ConfActivity 2 sn
        ConfAnimalAI 6 sn
        ConfAnimalType 21 sn Name
        ConfArea 6 sn
        ConfBotany 7 sn preloaded
        ConfTree 6 sn
        ConfBuildingBasics 17 sn preloaded Name ExtendedField4
        ConfBuildingLimit 11 sn preloaded
        ConfBuildingList 6 sn ListName
        ConfDepot 7 sn
        ConfEmoji 5 sn
        ConfExpression 8 sn Name
        ConfExtraRewards 1 sn
        ConfFarm 1 sn
        ConfFBShare 5 sn title content
        ConfSharingConditions 7 sn
        ConfFeed 11 sn preloaded
        ConfFriends 7 sn RelationType Describe
        ConfFunOpen 3 sn
        ConfOpenType 4 sn Tooltip
        ConfLevelGift 3 sn name
        ConfGiftBag 8 sn des
        ConfGuide 5 Sn Text
        ConfItem 17 sn preloaded name description wap
        ConfLanguage 5 sn
        ConfDisplayLanguage 3 sn
        ConfBoothLattice 1 sn
        ConfLeagueIcon 3 sn
        ConfLeagueJob 6 sn JobName
        ConfLeagueActivity 5 sn ActivityName Introduction
        ConfLeagueValue 2 sn
        ConfStoreWeight 3 sn
        ConfLevel 10 sn
        ConfMail 3 sn
        ConfMailContent 6 sn MailHeadline MailContent
        ConfManufacture 8 Sn preloaded
        ConfManufactureFactory 3 Sn
        ConfModelType 6 sn
        ConfBuildingType 10 sn
        ConfTreeType 10 sn
        ConfMonthCard 10 sn name
        ConfChineseName 8 sn
        ConfNPCShop 4 sn name
        ConfParam 2 sn
        ConfPayCurrency 5 sn
        ConfPayCharge 15 sn name
        ConfPigAttackPath 6 sn
        ConfRankingList 6 sn
        ConfState 5 sn
        ConfProfilePhoto 3 sn
        ConfOrderPortrait 2 sn
        ConfRoleName 2 sn
        ConfShipReward 1 sn
        ConfShipGoAwayPath 17 sn des
        ConfStr 2 sn preloaded strContent
        ConfDonate 6 sn Name
        ConfDonateFrequency 2 Fre
        ConfTechnologyLevel 4 sn Name
        ConfTechnologySkills 7 sn Name Describe1
        ConfTechnologyUpgrade 7 sn
        ConfUnLock 11 sn
        ConfUnLockCoe 3 sn
        """;

    /// <summary>All that scripts may use of the tables. Downloaded scripts rely on it, so nothing is ever taken out.</summary>
    private const string openToScripts = """
        ConfAchievementTerms Name
        ConfAnimalAI ActRandomEnd ActRandomStart Get RewardType tipsInterval tipsRandomInterval
        ConfAnimalType AI BuildingModel_feed BuildingModel_hunger ClickAniName ColliderInfo CreateRotation FeedResInfo FeedResName Get Height IconName Name Scale StandAniName TransInfo Width canharvestAniName feedAniName harvestingAniName hungerAniName sn sound
        ConfArea Get Level
        ConfBotany Get GrowTime HarvesID sn
        ConfTree Get GrowTime HarvesID
        ConfBuildingBasics Coordinate ExtendedField1 ExtendedField2 ExtendedField3 FunctionType Get GetConfig Heigh Icon Model Name Width sn sound
        ConfBuildingLimit CostType Get Limit PreconditionValue RewardNumber RewardType time
        ConfBuildingList BuildingId ListIcon ListIcon2 ListName ListType array sn
        ConfDepot BuildingId Get StorageNum UlockCost UlockItem array sn
        ConfEmoji CategoryIcon Get PathPrefix Route Subclass array sn
        ConfExpression CategoryIcon Get PathPrefix Route Subclass array sn
        ConfFBShare Get content linkUrl pictureUrl sn title
        ConfSharingConditions AwardCount AwardType ConditionValue FBType GetConfig SharingType array
        ConfFeed AnimalSn CostNum CostSn EatSn Get GrowIcon GrowNum GrowSn LogicUIName MaxNum Time array sn
        ConfFriends Describe Get Icon RelationType array
        ConfGiftBag GetConfig des icon npcicon
        ConfGuide Effect OpenCondition SkipCondition Sn Text array
        ConfItem BigIcon DonateNumber Get GetConfig Icon StorageType Subclass description minimumValue name openLevel price sn wap
        ConfLanguage Get Language TranslateDisplay array mark sn
        ConfLeagueIcon Get LeagueIcon array sn
        ConfLeagueJob Get Leader Member ViceLeader ZhangLao
        ConfLeagueActivity ActivityName ICON Introduction array sn templateName
        ConfLevel Get LevelExp
        ConfMail Get SendIcon
        ConfMailContent Get MailContent MailHeadline
        ConfManufacture BuildSn CompoundNum CompoundSn Get HarvestExp RawNum RawSn Sn Time array
        ConfManufactureFactory Sn array
        ConfBuildingType BuildingModel ClickAniName Get OperationAniName SpriteHeight SpriteWidth StandAniName TextureRes lessen
        ConfTreeType CutTrees Get Grow1 Grow2 Grow3 Grow4 Scale1 Scale4 cating harvesting
        ConfMonthCard DiscountRate Get Icon MCIcon Reward Type paymentSn sn
        ConfParam Get value
        ConfPayCurrency Get GetConfig conversion name symbol unit
        ConfPayCharge Get GetConfig array buytype currencyType discount gift_diamond gift_gold gold itemIcon name rmb sn
        ConfState Get GetConfig Icon language sn
        ConfProfilePhoto sn
        ConfStr Get strContent
        ConfDonate Consumption GetConfig Reward RewardExp
        ConfTechnologyLevel ContainsSkills Name UnlockCondition array sn
        ConfTechnologySkills Describe1 GetConfig Icon Name TargetParam TechnologicalEffect TypeEnum sn
        ConfTechnologyUpgrade GetConfig TechnologyExp TechnologyStar Value
        ConfUnLock BuildingBasicSn DataInfo ExpendNum ExpendType Get Sound array height isArea sn width
        ConfUnLockCoe Coefficient Get area
        """;

    /// <summary>
    /// A line holds the name, the number of columns, the key, "preloaded" if it is set, and the
    /// text columns in their order. ConfItem, for example, gives "ConfItem 17 sn preloaded name
    /// description wap". A new column changes the number even if it holds no text, but a renamed
    /// one shows only if it is the key or a text.
    /// </summary>
    [Fact]
    public void The_tables_are_those_that_client_server_and_scripts_agreed_on()
    {
        // Parts that do not apply are empty and dropped before joining, or they would leave double
        // spaces: ConfArea has neither a preload nor texts and becomes "ConfArea 6 sn".
        var tables = TableCompiler.ReadSchema().Select(table => string.Join(' ', new[]
        {
            table.Name,
            table.Columns.Count.ToString(),
            table.Key.Name,
            table.Preloaded ? "preloaded" : "",
            string.Join(' ', table.Columns.Where(c => c.IsTextId).Select(c => c.PropertyName)),
        }.Where(word => word != "")));

        // The list is a raw string, whose line breaks are those of this source file. It has to be
        // saved with plain \n, or all but the last line would end in \r and differ. The
        // indentation is taken off by the compiler, measured at the closing quotes, so each line
        // begins with the name of its table.
        Assert.Equal(agreed.Split('\n'), tables);
    }

    /// <summary>
    /// Equal in both directions: a member taken away would break scripts, and one newly marked must
    /// be entered in the list on purpose, since it becomes a promise from then on.
    /// </summary>
    [Fact]
    public void Scripts_see_what_they_were_promised_and_no_more()
    {
        // Tables without a marked member are left out, so ConfFunOpen stands in the first list but
        // not in this one. Members are sorted because reflection promises no order; ordinal
        // sorting puts capitals before small letters, as in "ConfLanguage Get Language
        // TranslateDisplay array mark sn". The tables themselves keep the order of the schema.
        var tables = TableCompiler.ReadSchema()
            .Where(table => Bound(table.Name).Any())
            .Select(table => $"{table.Name} {string.Join(' ', Bound(table.Name).Select(member => member.Name).Order(StringComparer.Ordinal))}");

        Assert.Equal(openToScripts.Split('\n'), tables);
    }

    /// <summary>
    /// Goes from the name in the schema to the class of the same name in the namespace BrixGame;
    /// ConfFact only serves to find the assembly. A table without such a class ends the test with
    /// an exception. GetMembers gives public members only, static ones included, so a mark on a
    /// private member has no effect here. Fields, properties and methods are treated alike, and two
    /// marked overloads of a method would list its name twice.
    /// </summary>
    private static IEnumerable<MemberInfo> Bound(string table) =>
        typeof(ConfFact).Assembly.GetType("BrixGame." + table)!.GetMembers().Where(member => member.IsDefined(typeof(ForScriptsAttribute)));
}
