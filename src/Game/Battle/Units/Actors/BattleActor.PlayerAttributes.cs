using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Players;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Appearance;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Units;

// What its player adds to an actor's attributes.
public partial class BattleActor
{
    /// <summary>Adds all of a player's attribute sources to the sheet; the actor keeps its share of HP.</summary>
    public virtual void ResetData(PlayerData data, bool init, bool isRebirth)
    {
        if (UnitData.Attr is not { } attributes)
            return;
        var lastMaxHp = attributes.GetMaxHpF();
        DisposeAttributeSources();
        attributes.ResetLevel(data.RoleLevel);
        PutOnTitle(data.Title, isRebirth);
        foreach (int id in data.InspireItems)
            AddEntries(DataManager.GetContainer<ItemsConfig>().GetData(id)?.inspireAttrs, true, default, LeagueWeekAttrDisType.None);
        foreach (var equip in data.Equips)
            PutOnEquip(equip, isRebirth);
        AddDiscounted(data.PetData?.equipAttrList, LeagueWeekAttrDisType.Pet);
        AddRanks(data);
        AddFashions(data);
        AddCollections(data);
        ResetWeaponAvatar();
        attributes.RefreshMaxHP(lastMaxHp);
    }

    /// <summary>Adds a pack of attributes, times a rate unless that is the default value. A rate of 0 leaves nothing.</summary>
    /// <param name="isDiscount">False adds the fixed amounts to the origin, which no discount touches, and leaves all others out.</param>
    public void AddProperty(int equipAttrId, bool isDiscount, FFactor rate = default, LeagueWeekAttrDisType leagueWeekAttrDisType = default) =>
        AddEntries(EquipAttrsConfig.EntriesOf(equipAttrId), isDiscount, rate, leagueWeekAttrDisType);

    public void AddProperty(List<int>? attrList, bool isDiscount)
    {
        if (attrList == null)
            return;
        foreach (int id in attrList)
            AddProperty(id, isDiscount);
    }

    public void AddProperty(int numType, PropertyField pf, bool isDiscount, FFactor rate = default)
    {
        if (rate.den != 0)
            pf.value *= rate;
        if (isDiscount)
            UnitData.Attr?.Overlay((ATTR_OVERLAY_TYPE)numType, pf);
        else if ((ATTR_OVERLAY_TYPE)numType == ATTR_OVERLAY_TYPE.FixNumAdd)
            UnitData.Attr?.OverlayOriginFix(pf.key.mainType, pf.key.subType, pf.value);
    }

    /// <summary>Adds a pack of a soul link's attributes.</summary>
    public void CindralAddEquipAttr(int id) => AddProperty(id, false);

    protected void PutOnEquip(EquipData data, bool isRebirth)
    {
        var equip = new BattleEquip(this, data);
        equip.PutOn(isRebirth);
        Equips.Add(equip);
        if (equip.IsWeapon)
            Weapon = equip;
        if (equip.EquipConfig.equipHoly)
            HolyEquipCount++;
    }

    private void PutOnTitle(int titleId, bool isRebirth)
    {
        if (titleId == 0)
            return;
        Title = new BattleTitle(this, titleId);
        Title.PutOn(isRebirth);
    }

    private void AddEntries(AttrEntry[]? entries, bool isDiscount, FFactor rate, LeagueWeekAttrDisType kind)
    {
        foreach (var entry in entries ?? [])
        {
            if (entry.MakeField() is not { } field)
                continue;
            bool isExempt = kind == LeagueWeekAttrDisType.HeartSource && BattleManager.Instance.IsContainsAttributes(entry.mainType, entry.subType);
            AddProperty(entry.numType, field, isDiscount, isExempt ? default : rate);
            ObjectPool<PropertyField>.Free(field);
        }
    }

    private void AddDiscounted(List<int>? ids, LeagueWeekAttrDisType kind)
    {
        foreach (int id in ids ?? [])
            AddDiscounted(id, kind);
    }

    private void AddDiscounted(int id, LeagueWeekAttrDisType kind) => AddProperty(id, true, BattleManager.Instance.GetRankWeekAttrDis(kind), kind);

    private void AddRanks(PlayerData data)
    {
        AddProperty(data.MilitaryConfig?.basicAttr ?? 0, true);
        foreach (var enhancement in data.GuildGConfigList)
            AddProperty(enhancement.value, true);
        foreach (var enhancement in data.GuildPConfigList)
            AddProperty(enhancement.value, true);
    }

    private void AddFashions(PlayerData data)
    {
        if (data.Fashions.Count == 0)
            return;
        foreach (var fashion in data.Fashions)
        {
            AddDiscounted(fashion.Config?.basicAttr ?? 0, LeagueWeekAttrDisType.Fashion);
            AddDiscounted(fashion.FashionSlotAttrs, LeagueWeekAttrDisType.Fashion);
        }
        foreach (var (suitId, pieces) in data.FashionSuitList)
            foreach (var bonus in DataManager.GetContainer<FashionSuitsConfig>().GetData(suitId)?.basicAttrs ?? [])
                if (bonus.num <= pieces)
                    AddDiscounted(bonus.attrId, LeagueWeekAttrDisType.Fashion);
    }

    private void AddCollections(PlayerData data)
    {
        if (data.LizhanScore > 0)
            AddProperty(DataManager.GetContainer<TempEquitAttrsConfig>().GetAttr(data.LizhanScore), true);
        foreach (var look in data.AppearFashionList)
            AddProperty(look.attrs, !ClientPlayer.IsPvp);
        AddProperty(data.MysteryAttrList, true);
        AddProperty(data.AppearanceComponentAttrList, true);
        AddProperty(data.EquipGrowthResonanceAttrList, true);
        AddProperty(data.PeakLevelAttrList, true);
        foreach (var (numType, field) in data.ListArtifactInspireAttr)
            AddProperty(numType, field, true);
        AddDiscounted(data.HeartSourceSuitAttrList, LeagueWeekAttrDisType.HeartSource);
    }
}
