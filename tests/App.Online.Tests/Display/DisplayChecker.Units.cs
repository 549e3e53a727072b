namespace Frameward.App.Tests.Display;

// Checks the models of units and the HUD elements above them.
internal sealed partial class DisplayChecker
{
    /// <summary>The time in ms for which a unit must be idle before its model is checked.</summary>
    private const int MinIdleMs = 1000;

    /// <summary>HUD elements that are allowed above idle units. <c>Transform</c> marks players who are waiting at a portal.</summary>
    private static readonly HUD_TYPE[] HudTypesAllowedAboveIdleUnits =
        [HUD_TYPE.HP, HUD_TYPE.Name, HUD_TYPE.Word, HUD_TYPE.BuffIcon, HUD_TYPE.Transform, HUD_TYPE.Reconnect];

    private readonly Dictionary<BattleActor, (int Hp, int Since)> _lastActivityByActor = [];

    private static string Describe(BattleActor actor) => actor switch
    {
        BattleHero hero => (hero.IsMainActor() ? "own hero " : "other hero ") + hero.UnitData.JobId,
        BattleMonster monster => monster.monsterData.config.name ?? "",
        _ => "pet",
    };

    /// <summary>Returns the time in ms since a unit last acted or took damage.</summary>
    private int GetIdleMs(BattleActor actor) => _lastActivityByActor.TryGetValue(actor, out var idleState) ? ElapsedSimulationMs - idleState.Since : 0;

    private bool ShouldBeHidden(BattleActor actor) => !_scene.IsInVisibleLayer(actor) || actor.BuffController.HasBuff((int)BUFF_TYPE.Invisibility)
        || actor switch
        {
            BattleMonster monster => monster.monsterType == MONSTER_TYPE.Invisible || !BattleQualitySetting.JobSummonDisEnable(monster),
            BattlePet pet => !BattleQualitySetting.PetDisplayEnable(pet.Master) || !pet.Master.IsAlive() || !_scene.IsInVisibleLayer(pet.Master),
            _ => false,
        };

    private void CheckActor(BattleActor actor)
    {
        int hp = actor is BattlePet ? 0 : actor.UnitData.Attr!.HP;
        bool isIdle = actor.IsAlive() && actor.GetCurActionStateId() == ACTION_STATE.Idle && !actor.SkillController.IsInSkillAction();
        var (lastHp, since) = _lastActivityByActor.GetValueOrDefault(actor, (hp, ElapsedSimulationMs));
        _lastActivityByActor[actor] = (hp, !isIdle || hp < lastHp ? ElapsedSimulationMs : since);

        var (kind, huds) = (Describe(actor), actor.HudManager);
        if (huds.HudRoot is { ActiveInScene: true } plate)
        {
            Check(plate.Get<FollowTarget>() != null, $"{kind}: the name and the HP bar do not follow the unit", 0);
            if (huds.HudDic.GetValueOrDefault(HUD_TYPE.HP) is { IsActive: true } && plate.Find("HP/Fill")?.Get<Image>()?.FillAmount is { } shown)
                Check(IsNear(shown, GetFraction(hp, actor.UnitData.Attr!.GetMaxHp())), $"{kind}: the HP bar above the unit is wrong", numbers: Format(shown));
        }
        if (actor.IsAlive() && GetIdleMs(actor) <= MinIdleMs || actor.Avatar.m_RootTransform is not { } root)
            return;
        string signs = string.Join(", ", huds.HudDic.Where(hud => hud.Value.IsActive && !HudTypesAllowedAboveIdleUnits.Contains(hud.Key)).Select(hud => hud.Key)
            .Order());
        Check(signs == "", $"{kind}: shows {signs}, although the unit {(actor.IsAlive() ? "is idle" : "is dead")}", 2500);
        if (actor.IsAlive())
            CheckModel(actor, kind, root);
    }

    private void CheckModel(BattleActor actor, string kind, SceneObject root)
    {
        bool isHidden = ShouldBeHidden(actor);
        // A pet stays until its owner's death animation has ended.
        int toleranceMs = actor is BattlePet { Master: var master } && !master.IsAlive() ? 4000 : 900;
        var model = actor.Avatar.m_ModelObj;
        Check(model?.ActiveInScene == !isHidden, $"{kind}: the model is wrongly {(isHidden ? "visible" : "hidden")}", toleranceMs);
        if (actor is not BattleMonster { monsterType: MONSTER_TYPE.Summon or MONSTER_TYPE.Invisible })
        {
            bool isShadowVisible = actor.m_Shadow is { ActiveInScene: true } shadow && MathF.Abs(shadow.WorldScale.X) > 0.1f
                && (shadow.WorldPosition - root.WorldPosition) is { X: > -0.15f and < 0.15f, Z: > -0.15f and < 0.15f };
            Check(isShadowVisible == !isHidden, $"{kind}: the shadow is wrongly {(isShadowVisible ? "visible" : "hidden")}", toleranceMs);
        }
        if (isHidden || model?.Get<ModelInstance>() is not { } view)
            return;
        Check(actor is BattlePet || (root.WorldPosition - actor.GetPosition().vector3).Length < 0.1f, $"{kind}: the model is at the wrong position");
        bool isUpright = model.Position.Length < 0.02f && model.EulerAngles.Length < 0.1f;
        Check(isUpright && IsNear(model.Scale.Y, 1) && IsNear(MathF.Abs(root.Scale.Y), actor.GetScale().fy),
            $"{kind}: the model has the wrong rotation or scale");
        bool isColoured = actor is BattleMonster { monsterData.config.customShaderEffect.Length: > 0 }
            || actor.BuffController.GetAllBuffs().Exists(buff => !string.IsNullOrEmpty(buff.config.shaderEffect));
        bool isPlain = (view.GetEffectColor(ModelEffect.Flash).A == 0 || isColoured)
            && (view.GetEffectColor(ModelEffect.Fade).A == 0 || actor.IsRebirthProtect);
        Check(view.Visible && isPlain, $"{kind}: the model is invisible, or still has a colour effect", 2500); // the awakening effect fades slowly
        Check(actor is not BattleHero || actor.Avatar.Model.MainWeapon is { ActiveInScene: true }, $"{kind}: the weapon is not visible");
    }
}
