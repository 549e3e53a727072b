namespace Frameward.App.Tests.Display;

// Figures, and what hangs on them and floats over them.
internal sealed partial class ScreenWatch
{
    /// <summary>The ms after which nothing of the last skill is to be seen.</summary>
    private const int Rested = 1000;

    /// <summary>What may float over somebody who stands about. The last two are the signs of who waits in a door, and whose link is lost.</summary>
    private static readonly HUD_TYPE[] Usual =
        [HUD_TYPE.HP, HUD_TYPE.Name, HUD_TYPE.Word, HUD_TYPE.BuffIcon, HUD_TYPE.Transform, HUD_TYPE.Reconnect];

    private readonly Dictionary<BattleActor, (int Hp, int Since)> _resting = [];

    private static string Kind(BattleActor actor) => actor switch
    {
        BattleHero hero => (hero.IsMainActor() ? "own hero " : "other hero ") + hero.UnitData.JobId,
        BattleMonster monster => monster.monsterData.config.name ?? "",
        _ => "pet",
    };

    /// <summary>For how long it has neither done nor suffered anything.</summary>
    private int Rests(BattleActor actor) => _resting.TryGetValue(actor, out var rest) ? Now - rest.Since : 0;

    private bool IsHidden(BattleActor actor) => !_scene.IsInSight(actor) || actor.BuffController.HasBuff((int)BUFF_TYPE.Invisibility) || actor switch
    {
        BattleMonster monster => monster.monsterType == MONSTER_TYPE.Invisible || !BattleQualitySetting.JobSummonDisEnable(monster),
        BattlePet pet => !BattleQualitySetting.PetDisplayEnable(pet.Master) || !pet.Master.IsAlive() || !_scene.IsInSight(pet.Master),
        _ => false,
    };

    private void LookAt(BattleActor actor)
    {
        int hp = actor is BattlePet ? 0 : actor.UnitData.Attr!.HP;
        bool rests = actor.IsAlive() && actor.GetCurActionStateId() == ACTION_STATE.Idle && !actor.SkillController.IsInSkillAction();
        var (lastHp, since) = _resting.GetValueOrDefault(actor, (hp, Now));
        _resting[actor] = (hp, !rests || hp < lastHp ? Now : since);

        var (kind, huds) = (Kind(actor), actor.HudManager);
        if (huds.Plate is { ActiveInScene: true } plate)
        {
            Expect(plate.Get<FollowTarget>() != null, $"{kind}: name and bar in the middle of the screen", 0);
            if (huds.HudDic.GetValueOrDefault(HUD_TYPE.HP) is { IsActive: true } && plate.Find("HP/Fill")?.Get<Image>()?.FillAmount is { } shown)
                Expect(IsNear(shown, Share(hp, actor.UnitData.Attr!.GetMaxHp())), $"{kind}: health over its head", numbers: Text(shown));
        }
        if (actor.IsAlive() && Rests(actor) <= Rested || actor.Avatar.m_RootTransform is not { } root)
            return;
        string signs = string.Join(", ", huds.HudDic.Where(hud => hud.Value.IsActive && !Usual.Contains(hud.Key)).Select(hud => hud.Key).Order());
        Expect(signs == "", $"{kind}: {signs} over somebody who {(actor.IsAlive() ? "rests" : "is dead")}", 2500);
        if (actor.IsAlive())
            LookAtFigure(actor, kind, root);
    }

    private void LookAtFigure(BattleActor actor, string kind, SceneObject root)
    {
        bool isHidden = IsHidden(actor);
        int patience = actor is BattlePet { Master: var master } && !master.IsAlive() ? 4000 : 900; // it stays until its master has fallen
        var model = actor.Avatar.m_ModelObj;
        Expect(model?.ActiveInScene == !isHidden, $"{kind}: {(isHidden ? "seen" : "not seen")}", patience);
        if (actor is not BattleMonster { monsterType: MONSTER_TYPE.Summon or MONSTER_TYPE.Invisible })
        {
            bool isLit = actor.m_Shadow is { ActiveInScene: true } shadow && MathF.Abs(shadow.WorldScale.X) > 0.1f
                && (shadow.WorldPosition - root.WorldPosition) is { X: > -0.15f and < 0.15f, Z: > -0.15f and < 0.15f };
            Expect(isLit == !isHidden, $"{kind}: shadow {(isLit ? "seen" : "not seen")}", patience);
        }
        if (isHidden || model?.Get<ModelInstance>() is not { } view)
            return;
        Expect(actor is BattlePet || (root.WorldPosition - actor.GetPosition().vector3).Length < 0.1f, $"{kind}: stands elsewhere");
        bool isUpright = model.Position.Length < 0.02f && model.EulerAngles.Length < 0.1f;
        Expect(isUpright && IsNear(model.Scale.Y, 1) && IsNear(MathF.Abs(root.Scale.Y), actor.GetScale().fy), $"{kind}: turned, or of another size");
        bool isColoured = actor is BattleMonster { monsterData.config.customShaderEffect.Length: > 0 }
            || actor.BuffController.GetAllBuffs().Exists(buff => !string.IsNullOrEmpty(buff.config.shaderEffect));
        bool isPlain = (view.GetEffect(ModelEffect.Flash).A == 0 || isColoured) && (view.GetEffect(ModelEffect.Fade).A == 0 || actor.IsRebirthProtect);
        Expect(view.Visible && isPlain, $"{kind}: paint", 2500); // the end of an awakening shines on
        Expect(actor is not BattleHero || actor.Avatar.Model.MainWeapon is { ActiveInScene: true }, $"{kind}: no weapon");
    }
}
