namespace Vantoria.Framework
{
    /// <summary>Fades out a sprite after a delay, which starts when this component is enabled.</summary>
    public sealed class DelayFade : Component
    {
        private Tween? fade;

        public float _delayTime = 5f;
        public float _fadeDuration = 0.3f;
        public required SpriteRenderer _render;

        protected override void OnEnabled()
        {
            _render.Color = Color.White;
            fade = Tweens.To(_render, static x => x.Color, static (x, v) => x.Color = v, Color.Clear, _fadeDuration).SetDelay(_delayTime);
        }

        protected override void OnDisabled() => fade?.Kill();
    }

    /// <summary>Copies the alpha of a canvas group to a shader parameter of a graphic.</summary>
    public sealed class SyncCanvasGroupAlphaToMaterialProperty : Component
    {
        private Material material = Material.Default;

        public UiGroup? canvasGroup;
        public required Graphic graphic;

        /// <summary>Name of the shader parameter that receives the alpha.</summary>
        public required string materialProperty;

        public bool inverseValue;

        protected override void OnWake()
        {
            // The material is copied, so that other graphics with the same material do not fade.
            graphic.Material = material = (graphic.Material ?? Material.Default).Copy();
            if (canvasGroup is not null) material.Set(materialProperty, canvasGroup.Alpha);
        }

        protected override void OnEnabled()
        {
            if (canvasGroup is null) Enabled = false;
        }

        protected override void OnUpdate() => material.Set(materialProperty, inverseValue ? 1f - canvasGroup!.Alpha : canvasGroup!.Alpha);
    }
}

namespace Helpers
{
    /// <summary>Fades a sprite back and forth between two alpha values.</summary>
    public sealed class FadePingPong_SpriteRenderer : Component
    {
        private float sign = 1f;

        // Progress from fromFade (0) to toFade (1). If it starts above 1, toFade is shown until it has fallen below 1.
        private float delta;

        public required SpriteRenderer spriteRenderer;

        /// <summary>Seconds that a fade takes in one direction.</summary>
        public float fadeDuration = 1f;

        public float fromFade = 0.3f;
        public float toFade = 1f;
        public float startSign = 1f;
        public float startFade = 1f;
        public bool resetOnEnable = true;

        protected override void OnEnabled()
        {
            if (!resetOnEnable) return;
            sign = startSign;
            delta = fromFade == toFade ? 0f : startFade / (toFade - fromFade);
            Show();
        }

        protected override void OnUpdate()
        {
            if (sign <= 0f && delta <= 0f) sign = 1f;
            else if (sign > 0f && delta >= 1f) sign = -1f;
            delta += Time.Delta / fadeDuration * sign;
            Show();
        }

        private void Show() => spriteRenderer.Color = spriteRenderer.Color.WithAlpha(float.Lerp(fromFade, toFade, Math.Clamp(delta, 0f, 1f)));
    }
}
