using msg;

namespace BrixGame;

/// <summary>Somebody whose fields the dragon can fly to.</summary>
public class StealCellItem : RaidRow<DBuildStealHumanInfo>
{
    protected override (string Name, int Level, int Nation, int Gender, int Portrait) Read(DBuildStealHumanInfo target) =>
        (target.HumanName, target.Level, target.Nation, target.Gender, target.ModSn);
}
