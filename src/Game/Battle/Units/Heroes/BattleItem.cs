using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Scripts;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.Shell.Audio;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Units.Heroes;

/// <summary>A stack of items that a hero can use in battle: its own client asks whether it may, and every client uses it when the command fires.</summary>
public sealed class BattleItem : IDispose
{
    private readonly ItemConfig? m_ItemConfig;

    /// <summary>The script of each spent coin whose rebirth is still pending, or null if the coin has no script. The rebirths arrive in this order.</summary>
    private readonly Queue<PandoraControl.ScriptHandle?> _pendingRebirths = new();

    public BattleItem(BattleHero hero, int configId, int count)
    {
        (Hero, ConfigId, Count) = (hero, configId, count);
        m_ItemConfig = DataManager.GetContainer<ItemsConfig>().GetData(configId);
        if (m_ItemConfig == null)
            GameLog.LogErrorFormat("no ItemConfig found, id: {0}", configId);
    }

    public BattleHero? Hero { get; private set; }
    public int ConfigId { get; }
    public int Count { get; set; }
    public BATTLEITEM_MAINTYPE MainType => (BATTLEITEM_MAINTYPE)(m_ItemConfig?.itemOpType ?? 0);

    // The cooldown after a use, and what is left of it, in ms
    public int m_CdTime => m_ItemConfig?.useCd ?? 0;
    public int m_CurCd { get; private set; }

    /// <summary>A request to use the item is on its way. Only the user's client knows.</summary>
    public bool IsNetLock { get; set; }

    /// <summary>Whom that request is for. Only the user's client knows.</summary>
    public List<BattleActor> m_AffectTargets { get; } = [];

    /// <summary>
    /// Since the player asked, he may have died with his tea; or others have raised the fallen, used up the level's rebirths, or lost the battle.
    /// </summary>
    internal bool IsRequestObsolete => MainType == BATTLEITEM_MAINTYPE.RebornCoin
        ? !IsRebirthAllowedInLevel || !IsAnyHeroDead() || BattleManager.Instance.IsPartyDefeated
        : Hero?.IsDead() == true;

    // A battle without a level sets no limit.
    private static bool IsRebirthAllowedInLevel => BattleMain.Instance.LevelData?.CanRebirth() != false;

    public void UpdateLogic(int delta)
    {
        if (m_CurCd > 0)
            m_CurCd -= delta;
    }

    public void Cost() => Count--;

    /// <param name="tip">What to tell the player about a refusal; often nothing.</param>
    /// <param name="args">For a reborn coin, the uid of the player to revive.</param>
    public bool CanUse(out string tip, out BATTLEITEM_USE_FAIL_REASON reason, params ReadOnlySpan<EventArg> args)
    {
        (tip, reason) = ("", BATTLEITEM_USE_FAIL_REASON.None);
        if (Hero is not { } hero || IsNetLock || !IsAllowedInBattle(hero))
            return false;
        if (Count < 1)
        {
            reason = BATTLEITEM_USE_FAIL_REASON.Count;
            return MainType == BATTLEITEM_MAINTYPE.RebornCoin && FailWithTip(nameof(LanguageKey.lessRebirth), out tip);
        }
        if (m_CurCd > 0)
            return false;
        return MainType switch
        {
            BATTLEITEM_MAINTYPE.RebornCoin => args is [var uid, ..] && CanRevive((ulong)uid.Long, ref tip),
            BATTLEITEM_MAINTYPE.Medicine => hero.Attr.HP != hero.Attr.GetMaxHp() || FailWithTip(nameof(LanguageKey.MaxHpNow), out tip),
            _ => true,
        };
    }

    /// <summary>Spends one item and lets it work.</summary>
    public void Use()
    {
        var target = m_AffectTargets is [BattleHero first, ..] ? first : null;
        Unlock();
        Cost();
        m_CurCd = m_CdTime;

        // The other clients do not know a coin's target, so what they all do must not depend on it.
        bool isRebornCoin = MainType == BATTLEITEM_MAINTYPE.RebornCoin;
        if (Hero is not { } hero || m_ItemConfig is not { } config)
            return;
        if (config.audioId != 0 && (!isRebornCoin || target?.IsDead() == true))
            AudioManager.Instance.PlayFirst2DSound(config.audioId);
        if (config.triggerSkillId != 0)
            hero.FreeSingleSkillBySkillId(config.triggerSkillId);
        var scriptId = config.pandoraId == 0 ? null : new PandoraControl.ScriptHandle(config.pandoraId);
        if (scriptId != null)
        {
            if (isRebornCoin && hero.IsDead())
                hero.PandoraController.OpenAfterRebirth(scriptId);
            else
                scriptId.RunnerId = hero.PandoraController.OpenPandora(hero, scriptId.Id);
        }
        if (isRebornCoin)
        {
            _pendingRebirths.Enqueue(scriptId);
            BattleManager.Instance.ExtendAllDeadCountdown();
        }

        if (hero != hero.CurScene.MainActor)
            return;
        if (isRebornCoin && target != null)
            FrameSyncMgr.Instance.SendFrameCommand(new PlayerRebornFrame { TargetUid = target.GetUid() });
        else if (MainType == BATTLEITEM_MAINTYPE.Medicine)
            GameLuaBridge.BattleViewUpdateItem(ConfigId, Count, m_CdTime);
    }

    /// <summary>Forgets the request, so that the next one starts afresh.</summary>
    public void Unlock()
    {
        IsNetLock = false;
        m_AffectTargets.Clear();
    }

    /// <summary>The rebirth that was paid for has come.</summary>
    internal void ConfirmRebirth() => _pendingRebirths.TryDequeue(out _);

    /// <summary>Nobody pays for a rebirth that he does not get, nor keeps what came with it. A request for the next coin stays as it is.</summary>
    internal void RefundRebirth()
    {
        ShowRebirthLimitTip();
        if (!_pendingRebirths.TryDequeue(out var scriptId))
            return;
        Count++;
        if (scriptId != null)
            Hero?.PandoraController.Close(scriptId);
    }

    /// <summary>Its use has come too late: nothing is spent.</summary>
    internal void CancelUse()
    {
        Unlock();
        ShowRebirthLimitTip();
    }

    public void Dispose()
    {
        Hero = null;
        Unlock();
    }

    private static bool IsAnyHeroDead() => BattlePlayerManager.Instance.GetAllPlayers().Exists(static player => player.Hero?.IsDead() == true);

    private static bool CanRevive(ulong uid, ref string tip)
    {
        if (BattlePlayerManager.Instance.GetPlayerByUid(uid)?.Hero is not { } target)
            return false;
        if (BattleMain.Instance.LevelData?.CanRebirth() != true)
            return FailWithTip(nameof(LanguageKey.AlreadyMaxRebirth), out tip);
        return target.IsDead() || FailWithTip(nameof(LanguageKey.CantRebirth), out tip);
    }

    private static bool FailWithTip(string languageKey, out string tip)
    {
        tip = LanguagesConfig.GetTextOrEmpty(languageKey);
        return false;
    }

    private void ShowRebirthLimitTip()
    {
        if (MainType == BATTLEITEM_MAINTYPE.RebornCoin && !IsRebirthAllowedInLevel && Hero?.IsMainActor() == true)
            GameLuaBridge.ShowNormalTip(LanguagesConfig.GetTextOrEmpty(nameof(LanguageKey.AlreadyMaxRebirth)));
    }

    private bool IsAllowedInBattle(BattleHero hero)
    {
        if (ClientPlayer.IsPvp || BattleMain.Instance.GetLevelType() is BATTLE_LEVEL_TYPE.DragonConference or BATTLE_LEVEL_TYPE.Cindral)
            return false;
        return m_ItemConfig is { canUseInBattle: true } && MainType switch
        {
            BATTLEITEM_MAINTYPE.RebornCoin => !BattleHelper.CantUseRebornCoinInBattle(),
            BATTLEITEM_MAINTYPE.Medicine => !hero.IsDead() && !BattleHelper.CantUseMedicineInBattle(),
            _ => !hero.IsDead(),
        };
    }
}

public enum BATTLEITEM_USE_FAIL_REASON
{
    None = 0,
    Count = 1,
}
