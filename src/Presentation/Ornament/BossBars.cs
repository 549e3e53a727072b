/*
 * Keeps one health bar per boss entity and runs the timed banner that announces a boss. BossBars
 * owns the bar nodes cloned under its layer: Show switches the other bars off, while Hide and
 * Remove pass the display to the nearest living boss if they take away the visible bar.
 * BossWarning starts in Show, is animated by Update and reports to Lua when its time runs out.
 */
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Presentation.Ornament;

/// <summary>Manages the health bars of all bosses. Only one bar is visible at a time.</summary>
internal sealed class BossBars(SceneObject layer)
{
    /// <summary>The radius of a boss's head in metres, at a model scale of 1.</summary>
    private const float BossHeadRadius = 0.3f;

    private readonly List<BossBar> _bars = [];

    public BossBar? Find(int entityId)
    {
        foreach (var bar in _bars)
            if (bar.EntityId == entityId)
                return bar;
        return null;
    }

    public BossBar Add(int entityId)
    {
        // An entity that already has a bar gets it back, so ids stay unique and Find can stop at
        // the first match.
        if (Find(entityId) is { } existing)
            return existing;
        _bars.Add(new BossBar(layer.GetOrAddChild("Boss").Clone(layer), entityId));
        return _bars[^1];
    }

    public void Show(int entityId)
    {
        if (Find(entityId) is not { } shown)
            return;
        foreach (var bar in _bars)
            bar.Node.Active = bar == shown;
    }

    public void ShowNearestBossBar()
    {
        // Distances start at the followed unit, or at the world origin without one. If no boss is
        // alive, the bars stay as they are.
        Vec3 from = BattleView.Followed?.GetPosition().vector3 ?? Vec3.Zero;
        if (_bars.Where(bar => bar.Monster?.IsAlive() == true).MinBy(bar => (bar.Monster!.GetPosition().vector3 - from).Length) is { } nearest)
            Show(nearest.EntityId);
    }

    /// <summary>Hides a boss's health bar and shows the bar of the nearest living boss instead.</summary>
    public void Hide(int entityId)
    {
        if (Find(entityId) is not { Node.Active: true } shown)
            return;
        shown.Node.Active = false;
        ShowNearestBossBar();
    }

    public void HideAll() => _bars.ForEach(bar => bar.Node.Active = false);

    public void Remove(int entityId)
    {
        if (Find(entityId) is not { } bar)
            return;
        _bars.Remove(bar);
        // Read before the node is destroyed. The bar has already left the list, so it cannot be
        // chosen as its own successor.
        bool wasShown = bar.Node.Active;
        bar.Node.DestroyNow();
        if (wasShown)
            ShowNearestBossBar();
    }

    public void RemoveAll()
    {
        _bars.ForEach(bar => bar.Node.DestroyNow());
        _bars.Clear();
    }

    public void Update(int delta)
    {
        // Runs backwards because Remove shortens the list at index i.
        for (int i = _bars.Count - 1; i >= 0; i--)
        {
            if (_bars[i].HasBossDespawned())
                Remove(_bars[i].EntityId);
            else
                _bars[i].Update(delta);
        }
    }

    /// <summary>
    /// Replaces the contents of the list with the screen rectangles that contain the faces of all visible bosses. Floating text avoids these rectangles.
    /// </summary>
    public void CollectBossHeadRects(List<Rect> faces)
    {
        faces.Clear();
        foreach (var bar in _bars)
        {
            if (bar.Monster?.Avatar.m_ModelObj is not { ActiveInScene: true } model || model.Find("Bind_Head") is not { } head
                || BattleUiHelper.WorldToUi(head.WorldPosition) is not { } center
                || BattleUiHelper.WorldToUi(head.WorldPosition + new Vec3(BossHeadRadius * MathF.Abs(model.WorldScale.Y), 0, 0)) is not { } edge)
                continue;
            // The second point lies one head radius along world X. With the centre at X 400 and
            // the edge at 440, the square is 80 wide and starts at 360.
            float radius = edge.X - center.X;
            faces.Add(new Rect(center.X - radius, center.Y - radius, 2 * radius, 2 * radius));
        }
    }
}

/// <summary>Shows a banner that announces a boss.</summary>
internal sealed class BossWarning(SceneObject node)
{
    private const int DisplayDurationMs = 2700, BlinkPeriodMs = 500, OpenMs = 180;

    private int _elapsedMs;

    public bool IsShown => node.ActiveInScene;

    public void Show(string? icon, string? name)
    {
        var face = BattleUiHelper.LoadMonsterIcon(icon);
        node.GetOrAddChild<Image>("Row/Face/Picture").Show(face);
        node.GetOrAddChild("Row/Face").Active = face != null;
        node.GetOrAddChild<Label>("Row/Name").Text = name?.ToUpperInvariant() ?? "";
        (_elapsedMs, node.Active) = (0, true);
        Update(0);
    }

    public void Hide() => node.Active = false;

    public void Update(int delta)
    {
        if (!node.Active)
            return;
        _elapsedMs += delta;
        // The banner unfolds and folds symmetrically: at 90 ms and at 2610 ms alike, 90 of 180 ms
        // is passed.
        node.Scale = new Vec3(1, BattleUiHelper.GetFraction(Math.Min(_elapsedMs, DisplayDurationMs - _elapsedMs), OpenMs), 1);
        // Alpha swings between 1 and 0.6: 1 at 0 ms, 0.6 at 250 ms, 1 again at 500 ms.
        node.GetOrAddChild<UiGroup>("Band").Alpha = 0.8f + 0.2f * MathF.Cos(MathF.Tau * _elapsedMs / BlinkPeriodMs);
        if (_elapsedMs <= DisplayDurationMs)
            return;
        // Once hidden, later updates return early, so Lua is told once per completed display. A
        // direct call to Hide skips both notifications.
        Hide();
        GameLuaBridge.SendLuaLogicEvent(ViewEvents.BossCome);
        GameLuaBridge.FinishBossWarning();
    }
}
