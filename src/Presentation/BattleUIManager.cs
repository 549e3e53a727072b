using Frameward.Game.Battle.View;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation;

/// <summary>Creates and updates battle views. There is at most one instance of each view class.</summary>
public sealed class BattleUIManager : Singleton<BattleUIManager>, IBattleUIManager
{
    private readonly List<View> _views = [];

    internal IBattleDebugViews? DebugViews { get; set; }

    public void ShowEditor() => DebugViews?.ShowEditor();

    /// <summary>Returns the view of type <typeparamref name="T"/>, or null if it has not been created. The view may be hidden.</summary>
    public View? Find<T>() => _views.Find(view => view is T && view.Trans.IsAlive);

    /// <summary>Shows the view of type <typeparamref name="T"/>. If it does not exist, creates it from the layout with the same name.</summary>
    public void Show<T>()
    {
        if ((Find<T>() ?? Create(typeof(T))) is not { } shown)
            return;
        foreach (var other in _views.ToArray())
            if (shown.Layer == ViewLayer.Default && other != shown && other is { Layer: ViewLayer.Default, Trans.Active: true })
                other.Hide();
        shown.Show();
    }

    public void Update(int delta)
    {
        for (int i = 0; i < _views.Count; i++)
            if (_views[i].Trans.IsAlive)
                _views[i].Update(delta);
    }

    public void Dispose()
    {
        foreach (var view in _views.ToArray())
            view.Destroy();
        _views.Clear();
    }

    private View? Create(Type type)
    {
        if (ResourcesManager.Instance.LoadUI(type.Name) is not { } layout)
            return null;
        var view = (View)Activator.CreateInstance(type)!;
        view.Init(layout.Instantiate(UIRoot.Instance?.Trans));
        _views.Add(view);
        return view;
    }
}
