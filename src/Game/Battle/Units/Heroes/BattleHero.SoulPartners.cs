/*
 * Applies soul partner data in two separate ways. For the hero itself, attributes are computed at
 * a substitute level, adjusted with values retained from the hero, and then installed as its unit
 * data. For a partner that fights alongside, a monster is spawned from config and timers are set
 * to show its soul link effects. Both paths finish their stat changes through SoulPartnerBonuses.
 */
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Players;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Ranks;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;
using Netprotocol;

namespace Frameward.Game.Battle.Units.Heroes;

// Soul partners in Cindral levels. The hero takes on the attributes of one partner, and the other partners fight alongside the hero.
public partial class BattleHero
{
    private const int FirstSoulLinkEffectDelayMs = 750;

    /// <summary>Replaces the hero's attributes with those of its soul partner, and applies the bonuses from the partner's soul links and title.</summary>
    private void CindralLevelResetAttr(PlayerData player)
    {
        // GetHeroAttribute takes the level from the player record, so the record holds the linkage
        // level only during that call and then gets its own level back.
        int originalLevel = player.RoleLevel;
        player.RoleLevel = Global.linkageLevel;
        var partnerData = BattleUnitData.GetHeroAttribute(this, player, null, true);
        player.RoleLevel = originalLevel;

        var bonuses = new SoulPartnerBonuses(player.MainActorPartnerInfo);
        // Rates are in thousandths: a hero value of 2000 with a rate of 300 passes 600 to
        // OverlayFix. The values are read before UnitData is replaced.
        foreach (var roleAttr in bonuses.RetainedHeroAttributes)
            partnerData.Attr!.OverlayFix(roleAttr.id, roleAttr.subId, Attr.GetValue(roleAttr.id, roleAttr.subId) * new FFactor(roleAttr.rate, 1000));
        partnerData.Attr!.IsAngrying = Attr.IsAngrying;
        UnitData = partnerData;
        bonuses.ApplyTo(this);
    }

    private void CreateSoulPartner(BattlePartnerInfo partner)
    {
        // A partner without a linkage row, a positive monster id or a monster config is skipped
        // silently.
        if (DataManager.GetContainer<RoleLinkagesConfig>().GetPartnerDataById(partner.PartnerId) is not { monster: > 0 } linkage
            || DataManager.GetContainer<MonstersConfig>().GetData(linkage.monster) is not { } config)
            return;
        var record = new LevelMonsterData(config) { SkillLvSource = MonsterSkillLvSource.MasterHeroSoul };
        record.SetVorelSoulLinks([.. partner.SoulLink.Where(SoulPartnerBonuses.IsActive)]);
        var place = partner.PosInfo ?? new MapPosInfo();
        // Positions and direction arrive in thousandths, so an X of 1500 becomes 1.5.
        FVector3 position = new(place.X / 1000f, place.Y / 1000f, place.Z / 1000f), rotation = new(0f, place.Dir / 1000f, 0f);

        var monster = CurScene.CreateMonster(record, this, position, rotation, true);
        new SoulPartnerBonuses(partner).ApplyTo(monster);
        CreateSoulLinkEffect(partner, monster);
    }

    /// <summary>Shows the effects of all active soul links on an actor, one after another.</summary>
    private static void CreateSoulLinkEffect(BattlePartnerInfo partner, BattleActor actor)
    {
        var table = DataManager.GetContainer<SoulLinksConfig>();
        var links = partner.SoulLink.Where(SoulPartnerBonuses.IsActive).Select(link => table.GetData(link.Config)).OfType<SoulLinkConfig>().ToList();
        StableSort.Sort(links, (a, b) => a.soulId.CompareTo(b.soulId));
        // The index sets the delay, so a link without an effect still takes up its turn. If
        // linkageEffectTime were 500, the effects would start after 750, 1250 and 1750 ms.
        for (int i = 0; i < links.Count; i++)
            if (links[i].qualityEffect is { Length: > 0 } effect)
                actor.TimerController.AddTimer($"{actor.EntityIndex}_{i}", FirstSoulLinkEffectDelayMs + i * Global.linkageEffectTime,
                    _ => ShowSoulLinkEffect(actor, effect));
    }

    /// <summary>
    /// Runs when the timer fires, so it checks for the model at that point and shows nothing if the
    /// model or prefab is missing.
    /// </summary>
    private static void ShowSoulLinkEffect(BattleActor actor, string effect)
    {
        if (actor.Avatar.m_ModelObj is not { } model || ResourcesManager.Instance.LoadEffectPrefab(effect)?.Instantiate(model) is not { } shown)
            return;
        shown.Position = Vec3.Zero;
        shown.EulerAngles = Vec3.Zero;
        shown.Active = true;
    }
}
