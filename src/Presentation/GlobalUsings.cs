global using Frameward.Presentation;
global using Frameward.Presentation.Widgets;
