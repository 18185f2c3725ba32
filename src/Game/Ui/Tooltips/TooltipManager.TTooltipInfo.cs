namespace Stonewake.Game.Ui.Tooltips;

public sealed partial class TooltipManager
{
    /// <summary>One object with its tooltip, and where that stands.</summary>
    private sealed class TTooltipInfo
    {
        private const string Folder = "UI/Prefabs/Tooltips/";

        /// <summary>In the order of <see cref="eTooltipType"/>.</summary>
        private static readonly string[] Templates =
        [
            "TitleTextTooltip", "ShortDescTooltip", "TitleTextIconsTooltip", "TitleTextIconsBigTooltip", "RuneTooltip", "LongDescTooltip", "GlyphBonusTooltip",
            "DropRateTooltip", "DropRateTooltipChests", "AvatarSpellTooltip", "RewardDescListTooltip", "RaidDetailTooltip", "TitleTextIconsTooltipTall",
            "HeroicCreatureRequirementsTooltip", "HeroicItemInventoryTooltip", "AuraIconsBigTooltip", "BigDescTooltip",
        ];

        /// <summary>Where the tooltip's middle lies, in halves of both sizes. In the order of <see cref="eAnchorType"/>.</summary>
        private static readonly Vector2[] Sides = [new(0, 1), new(-1, 0), new(1, 0), new(1, 1), new(-1, 1), new(1, -1), new(-1, -1), new(0, -0.2f)];

        private readonly SceneObject anchor;
        private readonly eAnchorType place;
        private readonly Vector3 offset;
        private readonly bool staysInside;
        private Vector3 anchorWas;
        private Vector2 window;
        private string front = "";

        public TTooltipInfo(SceneObject target, SceneObject anchor, eAnchorType place, eTooltipType type, Vector3 offset, bool staysInside)
        {
            (Target, this.anchor, this.place, Type, this.offset, this.staysInside) = (target, anchor, place, type, offset, staysInside);
            var template = (uint)type < (uint)Templates.Length ? World.Current.Assets.Load<ObjectTemplate>(Folder + Templates[(int)type]) : null;
            if (template == null || template.Root.Get<ITooltip>() == null) return;
            var made = template.Create();
            UIManager.Instance.addElementToLayer(made, UIManager.eUILayer.E_TOOLTIP_UI, keepTransform: false);
            Tooltip = made.Get<ITooltip>();
        }

        public SceneObject Target { get; }
        public eTooltipType Type { get; }
        public ITooltip? Tooltip { get; }
        public bool Finished => Tooltip == null || Tooltip.Finished;

        public void configure(string[] parameters)
        {
            if (Tooltip == null) return;
            Tooltip.configure(parameters);
            Tooltip.translate();
        }

        public void translate()
        {
            if (Tooltip.Exists()) Tooltip.translate();
        }

        public void start()
        {
            Place();
            front = UIManager.Instance.getTopElementName("");
            if (Tooltip.Exists()) Tooltip.start();
        }

        /// <summary>False once there is nothing to stand at.</summary>
        public bool Follow()
        {
            if (!anchor.Exists()) return false;
            if (Finished) return true;
            if (anchor.Node.Position != anchorWas || World.Current.Window.Size != window) Place();
            // A click may have led elsewhere.
            if (!Target.ActiveInTree || UIManager.Instance.getTopElementName("") != front) Tooltip!.end();
            return true;
        }

        public void destroy()
        {
            if (!Tooltip.Exists()) return;
            UIManager.Instance.removeElementFromLayer(Tooltip.Owner);
            Tooltip.Owner.DestroyNow();
        }

        private void Place()
        {
            if (!Tooltip.Exists() || anchor.Node is not RectNode near) return;
            // Pixels, as every world position on these canvases.
            Vector2 room = near.WorldRect.Size, own = Tooltip.RectNode.WorldRect.Size;
            (anchorWas, window) = (anchor.Node.Position, World.Current.Window.Size);
            var at = near.WorldRect.Center + Sides[(int)place] * (own + room) / 2 + new Vector2(offset.X, offset.Y) * room;
            if (staysInside) at = Vector2.Clamp(at, own / 2, Vector2.Max(own / 2, window - own / 2));
            Tooltip.Node.Position = new Vector3(at + (Tooltip.RectNode.Pivot - new Vector2(0.5f)) * own, 0);
        }
    }
}
