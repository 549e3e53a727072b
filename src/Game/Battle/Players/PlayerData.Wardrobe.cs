using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression;
using Frameward.Game.Config.Tables.Progression.Appearance;
using Netprotocol;

namespace Frameward.Game.Battle.Players;

// The hero's equipment and cosmetic items.
public partial class PlayerData
{
    public List<EquipData> Equips = [];
    public List<EquipOnSlotData> EquipOnSlotList = [];

    // Proficiency levels for each type of equipment
    public int ArmorLevel;
    /// <summary>Unused. The hero's proficiency level for jewelry.</summary>
    public int JewelryLevel;
    /// <summary>Unused. The hero's weapon proficiency level.</summary>
    public int WeaponLevel;

    public List<FashionData> Fashions = [];
    public List<FashionOnSlotData> FashionOnSlotList = [];
    /// <summary>For each cosmetic slot, the selected appearance and the bonuses from all owned appearances.</summary>
    public List<AppearFashionData> AppearFashionList = [];
    public BattleFashionDisplayData WeaponFashionData;

    /// <summary>The number of equipped pieces of each cosmetic set, keyed by set id.</summary>
    public OrderedMap<int, int> FashionSuitList = new();

    /// <summary>Whether the hero wears the battle version of its costume.</summary>
    public bool IsBattleFashion;
    /// <summary>Unused. Whether the hero's cosmetic set is visible in battle.</summary>
    public bool IsBattleFashionShow;
    /// <summary>Whether the hero periodically plays the special idle animation and effects of its cosmetic set.</summary>
    public bool IsShowBattleFashionIdolum;
    public string? BattleFashionHeadIcon;
    /// <summary>The animation clip of the cosmetic set's special idle animation.</summary>
    public string? BattleFashionAni;
    public FashionShapeAnimePathType BattleFashionAniType;
    /// <summary>The folder of the special idle animation. Only used if BattleFashionAniType is ModelPath.</summary>
    public string? BattleFashionAnimePath;
    /// <summary>The ids of the effects that are shown with the special idle animation.</summary>
    public int[]? BattleFashionEffs;
    /// <summary>The interval at which the special idle animation repeats.</summary>
    public int BattleFashionRecyleTime; // ms
    /// <summary>Unused.</summary>
    public Vec3 BattleFashionOffset;
    /// <summary>Unused.</summary>
    public Vec3 BattleFashionRotation;

    public EquipOnSlotData? GetSlotData(int slot) => (uint)slot < (uint)EquipOnSlotList.Count ? EquipOnSlotList[slot] : null;

    public FashionOnSlotData? GetFashionPosData(int fashionPos) => (uint)fashionPos < (uint)FashionOnSlotList.Count ? FashionOnSlotList[fashionPos] : null;

    /// <summary>Returns whether the player has overridden the look of the cosmetic item in the given slot.</summary>
    public bool IsAppearType(int type) =>
        AppearFashionList.Exists(appearance => appearance is { isTypeChange: true, isHide: false } && appearance.displayData.type == type);

    /// <summary>Returns whether the cosmetic item in the given slot is displayed. The player can hide each slot separately.</summary>
    public bool IsFashionTypeEnable(int type) => GetFashionPosData(type) is not { isHideAppear: true };

    public int GetEquipNumByConfigId(int configId)
    {
        int count = 0;
        foreach (var equip in Equips)
            if (equip.config.id == configId)
                count++;
        return count;
    }

    public int GetFashionNumByConfigId(int configId)
    {
        int count = 0;
        foreach (var fashion in Fashions)
            if (fashion.ConfigId == configId)
                count++;
        return count;
    }

    private void ReadEquipment(BattlePlayerInfo playerInfo, BattleRoleBaseInfo role)
    {
        (ArmorLevel, JewelryLevel, WeaponLevel) = (role.ArmorLevel, role.JewelryLevel, role.WeaponLevel);
        foreach (var slot in role.EquipOnSlots)
            EquipOnSlotList.Add(new EquipOnSlotData(slot, EquipOnSlotList.Count));

        var score = FFactor.zero;
        foreach (var info in playerInfo.Equips)
        {
            if (info.BaseInfo == null || EquipData.GetEquipData(info, true) is not { } equip)
                continue;
            Equips.Add(equip);
            MagicScore += equip.MagicScore;
            score += equip.FightScore;
            FightScore += GetSlotData(equip.config.equipType)?.GetScore(equip.config.quality) ?? 0;
        }
        FightScore += score.integer;
        if (IsRobot && RobotWeaponId != 0 && EquipData.CreateWithoutAttributes(RobotWeaponId) is { } weapon)
            Equips.Add(weapon);
    }

    private void ReadCosmeticItems(BattlePlayerInfo playerInfo, BattleRoleBaseInfo role)
    {
        foreach (var info in role.FashionOnSlots)
        {
            var slot = new FashionOnSlotData(info, FashionOnSlotList.Count);
            FashionOnSlotList.Add(slot);
            FightScore += slot.FightScore;
            AppearFashionList.Add(new AppearFashionData(info, role.JobId, Sex));
        }
        foreach (var info in playerInfo.Fashions)
            if (info.BaseInfo != null)
                AddCosmeticItem(info.BaseInfo);
        foreach (var (suitId, count) in FashionSuitList)
            ApplyBattleOutfit(suitId, count, playerInfo);
    }

    private void AddCosmeticItem(FashionBaseInfo info)
    {
        var fashion = new FashionData(info.ConfigId, Sex) { FashionUid = info.Uid, RangId = info.Attr };
        fashion.InitBadgeInfo(this);
        Fashions.Add(fashion);
        FightScore += fashion.Config?.score ?? 0;
        if (fashion.Config is { suitId: not 0 and var suitId })
            FashionSuitList[suitId] = FashionSuitList.TryGetValue(suitId, out int count) ? count + 1 : 1;
    }

    /// <summary>
    /// Applies the battle appearance of a cosmetic set if the hero wears enough pieces of it. Replaces the appearance of a previous set.
    /// </summary>
    private void ApplyBattleOutfit(int suitId, int count, BattlePlayerInfo playerInfo)
    {
        var suit = DataManager.GetContainer<FashionSuitsConfig>().GetData(suitId);
        IsBattleFashionShow = suit is { isShow: 1 };
        if (BattleHelper.GetFashionShapeConfig(suitId, suit, Sex) is not { } shape)
            return;
        if (shape.suitChangePerformance is { num: > 0 } performance && count >= performance.num)
        {
            (IsBattleFashion, IsShowBattleFashionIdolum) = (playerInfo.ShowHighFashion, playerInfo.ShowHighFashionIdolum);
            (BattleFashionAni, BattleFashionRecyleTime) = (performance.aniName, performance.time);
            (BattleFashionAniType, BattleFashionAnimePath) = ((FashionShapeAnimePathType)shape.type, shape.modelAni ?? "");
            BattleFashionEffs = shape.effectChangeRess;
            if (IsBattleFashion && shape.suitChangeIcons?.FirstOrDefault(icon => icon.job == jobConfig!.id) is { } jobIcon)
                BattleFashionHeadIcon = jobIcon.battle;
        }
    }
}
