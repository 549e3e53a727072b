global using Frameward.Presentation.Cameras;
global using Frameward.Presentation.Huds;
global using Frameward.Presentation.Models;
global using Frameward.Presentation.Ornament;
global using Frameward.Presentation.Widgets;
