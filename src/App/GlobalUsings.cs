global using Frameward.App.DebugViews;
global using Frameward.App.Editor;
global using Frameward.Presentation;
global using Frameward.Presentation.Gallery;
global using Frameward.Presentation.Widgets;
